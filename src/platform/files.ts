/** Hands a file to the phone: a browser puts it with the downloads. */
export async function saveFile(blob: Blob, name: string): Promise<boolean> {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(blob)
  link.download = name
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
  return true
}

export function saveToAlbum(picture: Blob, name: string) {
  return saveFile(picture, name)
}

/** Opens the phone's installer with a downloaded package; a browser only saves it. */
export function installPackage(file: Blob, name: string) {
  return saveFile(file, name)
}

/** The middle of a picture as a square of that many pixels. */
export async function squarePicture(file: Blob, size: number): Promise<File> {
  const picture = await createImageBitmap(file)
  const side = Math.min(picture.width, picture.height)
  const canvas = document.createElement('canvas')
  canvas.width = canvas.height = size
  const [left, top] = [(picture.width - side) / 2, (picture.height - side) / 2]
  canvas.getContext('2d')!.drawImage(picture, left, top, side, side, 0, 0, size, size)
  return new Promise((done, fail) =>
    canvas.toBlob(
      (blob) =>
        blob ? done(new File([blob], 'photo.jpg', { type: blob.type })) : fail(new Error('No picture')),
      'image/jpeg',
      0.9,
    ),
  )
}

const isPng = (file: Buffer) => file.toString('latin1', 1, 4) === 'PNG'
const isJpeg = (file: Buffer) => file[0] === 0xff && file[1] === 0xd8

/** Where the head of a JPEG says how large it is. */
function frameOf(file: Buffer) {
  for (let at = 2; at + 9 < file.length && file[at] === 0xff;) {
    const kind = file[at + 1]
    if (kind === 0xff) at++
    else if (kind >= 0xc0 && kind <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(kind)) return at
    else at += 2 + file.readUInt16BE(at + 2)
  }
  return undefined
}

/**
 * How many a picture says it has, whatever the file is called: unpacked, a small file can fill the machine's
 * memory. Undefined for what is neither PNG nor JPEG, 0 for one without a size.
 */
export function pixelsOf(file: Buffer) {
  if (isPng(file)) return file.length < 24 ? 0 : file.readUInt32BE(16) * file.readUInt32BE(20)
  if (!isJpeg(file)) return undefined
  const at = frameOf(file)
  return at === undefined ? 0 : file.readUInt16BE(at + 5) * file.readUInt16BE(at + 7)
}

export const isPng = (file: Buffer) => file.toString('latin1', 1, 4) === 'PNG'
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

function ofJpeg(file: Buffer) {
  const at = frameOf(file)
  return at === undefined ? 0 : file.readUInt16BE(at + 5) * file.readUInt16BE(at + 7)
}

/** It has three kinds of heads. */
function ofWebp(file: Buffer) {
  switch (file.toString('latin1', 12, 16)) {
    case 'VP8X':
      return (file.readUIntLE(24, 3) + 1) * (file.readUIntLE(27, 3) + 1)
    case 'VP8L': {
      const sides = file.readUInt32LE(21)
      return ((sides & 0x3fff) + 1) * (((sides >>> 14) & 0x3fff) + 1)
    }
    default:
      return (file.readUInt16LE(26) & 0x3fff) * (file.readUInt16LE(28) & 0x3fff)
  }
}

/** Its first frame may be larger than the screen that it names, which then grows. */
function ofGif(file: Buffer) {
  const colours = file[10] & 0x80 ? 2 ** ((file[10] & 7) + 1) : 0
  let at = 13 + 3 * colours
  for (; file[at] === 0x21; at++) for (at += 2; file[at];) at += file[at] + 1
  if (at + 9 > file.length) return 0
  const side = (screen: number, frame: number) =>
    Math.max(file.readUInt16LE(screen), file.readUInt16LE(frame) + file.readUInt16LE(frame + 4))
  return side(6, at + 1) * side(8, at + 3)
}

/** It names the size of each of its parts, and of the whole. */
function ofAvif(file: Buffer) {
  let most = 0
  for (let at = file.indexOf('ispe'); at >= 0 && at + 16 <= file.length; at = file.indexOf('ispe', at + 4))
    most = Math.max(most, file.readUInt32BE(at + 8) * file.readUInt32BE(at + 12))
  return most
}

const isAvif = (head: string) => head.startsWith('ftyp', 4) && /avi[fs]/.test(head)

/**
 * How many a picture says it has, whatever the file is called: unpacked, a small file can fill the machine's
 * memory. Undefined for what is no picture that can be drawn, 0 for one without a size.
 */
export function pixelsOf(file: Buffer) {
  const head = file.toString('latin1', 0, 100)
  if (isPng(file)) return file.length < 24 ? 0 : file.readUInt32BE(16) * file.readUInt32BE(20)
  if (isJpeg(file)) return ofJpeg(file)
  if (isAvif(head)) return ofAvif(file)
  if (/^RIFF.{4}WEBP/s.test(head)) return file.length < 30 ? 0 : ofWebp(file)
  if (head.startsWith('GIF8')) return ofGif(file)
  return undefined
}

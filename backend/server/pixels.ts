export const isPng = (file: Buffer) => file.toString('latin1', 1, 4) === 'PNG'
const isJpeg = (file: Buffer) => file[0] === 0xff && file[1] === 0xd8

/** Where in a JPEG file the segment begins that says how large the picture is. */
function frameOffset(file: Buffer) {
  let offset = 2
  while (offset + 9 < file.length && file[offset] === 0xff) {
    const kind = file[offset + 1]
    // Three of the numbers in this range stand for other segments.
    const isFrame = kind >= 0xc0 && kind <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(kind)
    if (isFrame) return offset
    // Several 0xff may stand before a segment.
    if (kind === 0xff) offset++
    else offset += 2 + file.readUInt16BE(offset + 2)
  }
  return undefined
}

function pixelCountOfJpeg(file: Buffer) {
  const offset = frameOffset(file)
  return offset === undefined ? 0 : file.readUInt16BE(offset + 5) * file.readUInt16BE(offset + 7)
}

/** A WebP file has one of three kinds of heads. Two of them store each side less 1. */
function pixelCountOfWebp(file: Buffer) {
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

/** The first frame of a GIF may reach beyond the size that its head names. The picture then grows with the frame. */
function pixelCountOfGif(file: Buffer) {
  // Behind the head of 13 bytes may stand a table of colours, with 3 bytes for each.
  const colours = file[10] & 0x80 ? 2 ** ((file[10] & 7) + 1) : 0
  let offset = 13 + 3 * colours
  // Skips the blocks before the first frame. Each consists of parts that begin with their length, up to an empty one.
  while (file[offset] === 0x21) {
    offset += 2
    while (file[offset]) offset += file[offset] + 1
    offset++
  }
  if (offset + 9 > file.length) return 0
  const side = (inHead: number, inFrame: number) => {
    const frameStart = file.readUInt16LE(inFrame)
    const frameLength = file.readUInt16LE(inFrame + 4)
    return Math.max(file.readUInt16LE(inHead), frameStart + frameLength)
  }
  return side(6, offset + 1) * side(8, offset + 3)
}

/**
 * An AVIF file names the size of each of its parts, and of the whole, each in a block "ispe". The largest size counts.
 */
function pixelCountOfAvif(file: Buffer) {
  let most = 0
  let offset = file.indexOf('ispe')
  while (offset >= 0 && offset + 16 <= file.length) {
    most = Math.max(most, file.readUInt32BE(offset + 8) * file.readUInt32BE(offset + 12))
    offset = file.indexOf('ispe', offset + 4)
  }
  return most
}

const isAvif = (head: string) => head.startsWith('ftyp', 4) && /avi[fs]/.test(head)

/**
 * How many pixels a picture says it has, whatever the file is called. Pictures with too many are refused before they
 * are unpacked, because even a small file could then fill the machine's memory. Undefined for a file that is no picture
 * of a known kind, 0 for a picture that names no size.
 */
export function pixelCountOf(file: Buffer) {
  const head = file.toString('latin1', 0, 100)
  if (isPng(file)) return file.length < 24 ? 0 : file.readUInt32BE(16) * file.readUInt32BE(20)
  if (isJpeg(file)) return pixelCountOfJpeg(file)
  if (isAvif(head)) return pixelCountOfAvif(file)
  if (/^RIFF.{4}WEBP/s.test(head)) return file.length < 30 ? 0 : pixelCountOfWebp(file)
  if (head.startsWith('GIF8')) return pixelCountOfGif(file)
  return undefined
}

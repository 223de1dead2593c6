import { createCanvas, GlobalFonts, type SKRSContext2D } from '@napi-rs/canvas'
import { isPng } from '../server/pixels'
import { fontFiles } from './fonts'
import { readPicture } from './readPicture'

for (const [name, file] of Object.entries(fontFiles)) GlobalFonts.registerFromPath(file, name)
export const font = (size: number) => `${size}px ${Object.keys(fontFiles).join(', ')}`

const isJpeg = (file: Buffer) => file.readUInt16BE(0) === 0xffd8

/** Pixels of the longer side. More can't be seen on a paper, and would keep the server busy for too long. */
const LONGEST_SIDE = 2000

/**
 * Converts a picture for a PDF, which takes only JPEG and PNG; undefined if the file is no picture. A JPEG stays as it
 * is, even a very large one, and isn't opened: its upload has checked that it can be read.
 */
export async function pictureForPaper(file: Buffer) {
  if (file.length < 2) return undefined
  if (isJpeg(file)) return file
  const picture = await readPicture(file).catch(() => undefined)
  if (!picture) return undefined
  const scale = Math.min(1, LONGEST_SIDE / Math.max(picture.width, picture.height))
  if (isPng(file) && scale === 1) return file
  const canvas = createCanvas(Math.ceil(picture.width * scale), Math.ceil(picture.height * scale))
  canvas.getContext('2d').drawImage(picture, 0, 0, canvas.width, canvas.height)
  return isPng(file) ? canvas.toBuffer('image/png') : canvas.toBuffer('image/jpeg', 90)
}

export function drawPicture(text: string, colour: string, width = 690, height = 300) {
  const canvas = createCanvas(width, height)
  const pen = canvas.getContext('2d')
  pen.fillStyle = colour
  pen.fillRect(0, 0, width, height)
  pen.fillStyle = 'rgba(255,255,255,0.14)'
  // Pale bars, each higher than the one before, only decorate the picture.
  for (let i = 0; i < 7; i++) pen.fillRect(i * 110 - 40, height - 40 - i * 28, 70, height)
  pen.fillStyle = '#fff'
  pen.font = font(40)
  pen.fillText(text, 36, height / 2, width - 72)
  return canvas.toBuffer('image/png')
}

/** A sample signature: the name in slanting letters on a transparent ground. */
export function drawSignature(name: string) {
  const canvas = createCanvas(90 * name.length + 60, 140)
  const pen = canvas.getContext('2d')
  pen.setTransform(1, -0.06, -0.22, 1, 36, 8)
  pen.fillStyle = '#1b2432'
  pen.font = font(84)
  ;[...name].forEach((letter, i) => pen.fillText(letter, i * 78, 96 + (i % 2) * 8))
  return canvas.toBuffer('image/png')
}

function star(pen: SKRSContext2D, x: number, y: number, radius: number) {
  pen.beginPath()
  for (let i = 0; i < 10; i++) {
    const angle = (i * Math.PI) / 5 - Math.PI / 2
    const reach = i % 2 ? radius * 0.382 : radius
    pen.lineTo(x + reach * Math.cos(angle), y + reach * Math.sin(angle))
  }
  pen.fill()
}

/** A unit's round seal, its name along the rim. */
export function drawSeal(unit: string) {
  const size = 420
  const middle = size / 2
  const canvas = createCanvas(size, size)
  const pen = canvas.getContext('2d')
  pen.strokeStyle = pen.fillStyle = 'rgba(208,32,32,0.85)'
  pen.lineWidth = 10
  pen.arc(middle, middle, middle - 8, 0, 2 * Math.PI)
  pen.stroke()
  star(pen, middle, middle, 62)
  const letters = [...unit]
  // In radians. The letters of a long name stand closer, so that the foot of the seal stays free.
  const angleBetweenLetters = Math.min(0.36, 4.4 / letters.length)
  // A letter is at most as large as its room on the rim, some 150 px from the middle.
  pen.font = font(Math.min(46, angleBetweenLetters * 150))
  pen.textAlign = 'center'
  letters.forEach((letter, i) => {
    pen.save()
    pen.translate(middle, middle)
    pen.rotate((i - (letters.length - 1) / 2) * angleBetweenLetters)
    pen.fillText(letter, 0, -middle + 66)
    pen.restore()
  })
  return canvas.toBuffer('image/png')
}

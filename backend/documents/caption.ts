import { createCanvas } from '@napi-rs/canvas'
import { font } from './pictures'
import { readPicture } from './readPicture'

function breakText(text: string, fits: (line: string) => boolean) {
  const lines = ['']
  for (const letter of text) {
    if (fits(lines.at(-1)! + letter)) lines[lines.length - 1] += letter
    else lines.push(letter)
  }
  return lines
}

/** Pixels of the longer side. Larger photos, which the app never sends, would keep the server busy for too long. */
const LONGEST_SIDE = 4000

/** Writes lines onto the lower edge of a photo; answers it as JPEG. Rejects for what is no picture. */
export async function drawCaption(photo: Buffer, texts: string[]) {
  const picture = await readPicture(photo)
  const scale = Math.min(1, LONGEST_SIDE / Math.max(picture.width, picture.height))
  const [width, height] = [picture.width, picture.height].map((side) => Math.ceil(side * scale))
  const canvas = createCanvas(width, height)
  const pen = canvas.getContext('2d')
  pen.drawImage(picture, 0, 0, width, height)
  const letterSize = Math.max(12, Math.round(Math.min(width, height) / 28))
  pen.font = font(letterSize)
  pen.textBaseline = 'top'
  const lines = texts.flatMap((text) =>
    breakText(text, (line) => pen.measureText(line).width < width - 2 * letterSize),
  )
  const lineHeight = letterSize * 1.4
  const top = height - lines.length * lineHeight - letterSize
  pen.fillStyle = 'rgba(0,0,0,0.5)'
  pen.fillRect(0, top, width, height - top)
  pen.fillStyle = '#fff'
  lines.forEach((line, i) => pen.fillText(line, letterSize, top + letterSize / 2 + i * lineHeight))
  return canvas.toBuffer('image/jpeg', 90)
}

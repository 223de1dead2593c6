import { createCanvas, loadImage } from '@napi-rs/canvas'
import QRCode from 'qrcode'
import { font } from './pictures'

/** A sample of an identity card, a licence or a printed sheet, with a code that says the same. */
export async function drawCard(title: string, lines: string[], code: string) {
  const canvas = createCanvas(1010, 638)
  const pen = canvas.getContext('2d')
  pen.fillStyle = '#eaf1f7'
  pen.fillRect(0, 0, canvas.width, canvas.height)
  pen.fillStyle = '#1b2432'
  pen.font = font(40)
  pen.fillText(title, 48, 78)
  pen.font = font(28)
  lines.forEach((line, i) => pen.fillText(line, 48, 150 + i * 52, 560))
  pen.drawImage(await loadImage(await QRCode.toBuffer(code, { width: 340, margin: 2 })), 630, 250)
  return canvas.toBuffer('image/png')
}

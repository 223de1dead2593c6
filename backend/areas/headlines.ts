/*
 * Draws a plain picture for each of a few fixed headlines and answers the home page with those
 * records. The drawing is passed on as a function together with the file's name, and the records
 * are read once at load.
 */
import { createCanvas, GlobalFonts } from '@napi-rs/canvas'
import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'
import { headlineApi, type WorkDynamic } from '@/api/workbench'
import { answer } from '../server/answer'
import { collection } from '../server/collection'
import { sampleFile } from '../server/files'

const fonts = dirname(createRequire(import.meta.url).resolve('@librescore/fonts/package.json'))

/** A picture that says what it stands for. */
export function drawPicture(text: string, colour: string, width = 690, height = 300) {
  // The font must be registered under this name before `pen.font` asks for it.
  GlobalFonts.registerFromPath(join(fonts, 'SourceHanSansCN.min.woff2'), 'chinese')
  const canvas = createCanvas(width, height)
  const pen = canvas.getContext('2d')
  pen.fillStyle = colour
  pen.fillRect(0, 0, width, height)
  pen.fillStyle = 'rgba(255,255,255,0.14)'
  // Seven pale bars rise to the right: the first starts at x = -40, the last at x = 620 and 168
  // pixels higher. They run past the lower edge, where the canvas cuts them off.
  for (let i = 0; i < 7; i++) pen.fillRect(i * 110 - 40, height - 40 - i * 28, 70, height)
  pen.fillStyle = '#fff'
  pen.font = '40px chinese, Helvetica, sans-serif'
  // The last argument is the greatest width, which leaves 36 pixels free on both sides; a longer
  // title is squeezed to fit.
  pen.fillText(text, 36, height / 2, width - 72)
  return canvas.toBuffer('image/png')
}

const texts = [
  ['秋季种子市场专项检查启动', '#2e7d4f'],
  ['农资打假进乡镇，送法到田间', '#2f6fb0'],
  ['全省兽药质量监督抽检结果公布', '#9a5b1e'],
]

const headlines = collection<WorkDynamic>('headlines', () =>
  texts.map(([title, colour], i) => ({
    workDynamicId: String(i + 1),
    workDynamicTitle: title,
    workDynamicImg: sampleFile(`headlines/${i + 1}.png`, `${title}.png`, () => drawPicture(title, colour)),
    createTime: `2026-12-0${i + 2} 08:30:00`,
  })),
)
// The pictures must be known before the first record is read.
headlines.all()

answer(headlineApi.homePageList, () => [...headlines.all()])

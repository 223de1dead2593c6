import { createCanvas, loadImage } from '@napi-rs/canvas'
import { expect, test } from 'vitest'
import { BUSINESS_LICENCE, IDENTITY_CARD, recognitionApi } from '@/api/recognition'
import { drawCaption } from '../documents/caption'
import { operationHandlers, type Call } from '../server/answer'
import { createServer } from '../server/server'

const app = await createServer()

function drawGreenPicture() {
  const canvas = createCanvas(600, 800)
  const pen = canvas.getContext('2d')
  pen.fillStyle = '#2e7d4f'
  pen.fillRect(0, 0, 600, 800)
  return canvas.toBuffer('image/png')
}
const greenPicture = drawGreenPicture()

function recognise(operation: { path: string }, bytes: Buffer, params = {}) {
  const { handler } = operationHandlers.find((one) => one.operation.path === operation.path)!
  const file = { bytes, filename: 'card.jpg', mimetype: 'image/jpeg' }
  return Promise.resolve(handler({ params, file } as unknown as Call))
}

test('recognition answers by what stands in the picture', async () => {
  const sample = async (id: string) => (await app.inject(`/stand-in/cards/${id}`)).rawPayload
  const identityCard = await sample('1')
  const licence = await sample('2')
  expect(await recognise(recognitionApi.card, identityCard, { type: IDENTITY_CARD })).toMatchObject({
    realName: expect.stringMatching(/^\p{Script=Han}{2,3}$/u),
    // 69 is the code of the province in which all sample persons live.
    identityCode: expect.stringMatching(/^69\d{15}[\dX]$/),
  })
  expect(await recognise(recognitionApi.card, licence, { type: BUSINESS_LICENCE })).toMatchObject({
    creditCode: expect.stringMatching(/^\w{18}$/),
  })
  expect(await recognise(recognitionApi.extractWord, await sample('text'))).toContain('\n')
  await expect(recognise(recognitionApi.card, identityCard, { type: BUSINESS_LICENCE })).rejects.toThrow(
    '未识别到营业执照信息',
  )
  await expect(recognise(recognitionApi.card, greenPicture, { type: IDENTITY_CARD })).rejects.toThrow(
    '未识别到居民身份证信息',
  )
})

test('a caption is written into the photo, however long its lines are', async () => {
  const lines = ['经度：105.8', '拍摄地点：' + '禾川省青穗市麦溪县城关镇稻香路'.repeat(5)]
  const picture = await loadImage(await drawCaption(greenPicture, lines))
  const canvas = createCanvas(picture.width, picture.height)
  const pen = canvas.getContext('2d')
  pen.drawImage(picture, 0, 0)
  /** How many light pixels a part of the picture has: on a green ground only letters are light. */
  const lightPixels = (top: number, height: number) =>
    // Each pixel has four values; the first one is its red.
    pen.getImageData(0, top, 600, height).data.filter((value, i) => i % 4 === 0 && value > 200).length
  expect([picture.width, picture.height]).toEqual([600, 800])
  expect(lightPixels(0, 500)).toBe(0)
  // If the long line weren't broken, the caption would begin further down.
  expect(lightPixels(600, 100)).toBeGreaterThan(1000)
})

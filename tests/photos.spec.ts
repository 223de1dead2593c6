import { createCanvas } from '@napi-rs/canvas'
import type { Page } from '@playwright/test'
import { filesApi } from '@/api/file'
import { expect, test } from './app'
import { signIn } from './signIn'
import { serveSite } from './site'

const scene = createCanvas(3000, 2000).toBuffer('image/png')

/** `way` names the camera or the album. */
async function givePicture(page: Page, button: string, way: string, buffer: Buffer) {
  await page.getByRole('button', { name: button }).tap()
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: way }).tap()
  await (await chooser).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer })
}

test('no photo is lost on a bad network or a full phone, a card is read, and a refused camera leads to the settings', async ({
  app,
  page,
  context,
  backend,
}) => {
  test.setTimeout(180_000)
  const testPage = await serveSite('photos', backend)
  await signIn(context, backend, '13800000001')
  await app.platform({ location: { latitude: 32.4, longitude: 105.8 } })
  await page.goto(testPage.url)
  // The address that belongs to this position.
  await expect(page.getByLabel('取证地点')).toHaveValue(/^禾川省.+号$/)

  await test.step('a photo that cannot be sent waits on the phone, over a reload too', async () => {
    await app.fault(filesApi.upload, 500, { times: 1 })
    await givePicture(page, '添加照片', '拍摄', scene)
    await expect(page.getByText('待上传')).toBeVisible()
    // After the reload the app sends the photo again by itself. That fails too, so the officer has to send it.
    await app.fault(filesApi.upload, 500, { times: 1 })
    await page.reload()
    await page.getByText('待上传').tap()
    await page.getByRole('button', { name: '重新上传' }).tap()
    const tile = page.getByRole('button', { name: '查看第1张照片' }).locator('img')
    // A tile shows a small copy, because whole photos would fill the phone's memory. That of this photo is 424 wide.
    await expect.poll(() => tile.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBe(424)
    await expect(page.getByText('待上传')).toHaveCount(0)
  })

  await test.step('a photo that a full phone cannot store can still be sent', async () => {
    // From here on the phone is full.
    await page.evaluate(() => {
      IDBFactory.prototype.open = () => {
        throw new Error('full')
      }
    })
    await app.fault(filesApi.upload, 500, { times: 1 })
    await givePicture(page, '添加照片', '拍摄', scene)
    await expect(page.getByText('手机无法保存照片')).toBeVisible()
    await page.getByText('待上传').tap()
    await page.getByRole('button', { name: '重新上传' }).tap()
    // Only photos that were sent have a number.
    await expect(page.getByRole('button', { name: '查看第2张照片' })).toBeVisible()
  })

  await test.step('an identity card is read from its picture', async () => {
    // The back end draws sample cards that it can read.
    const sampleCard = await fetch(`${backend}/stand-in/cards/1`)
    await givePicture(page, '身份证识别', '从相册选择', Buffer.from(await sampleCard.arrayBuffer()))
    await page.getByRole('button', { name: '确定' }).tap()
    await expect(page.locator('output')).toContainText('identityCode')
  })

  await test.step('who has refused the camera for good is offered the settings', async () => {
    await app.platform({ camera: 'refusedForGood' })
    await page.getByRole('button', { name: '添加照片' }).tap()
    await page.getByRole('button', { name: '拍摄' }).tap()
    await expect(page.getByRole('button', { name: '去设置' })).toBeVisible()
  })
  await testPage.close()
})

import { createCanvas } from '@napi-rs/canvas'
import type { Page } from '@playwright/test'
import { proofPhotoApi } from '@/api/case/scenePhoto'
import { filesApi } from '@/api/file'
import { expect, test } from './app'

const officer = '13800000001'
const scene = createCanvas(600, 400).toBuffer('image/png')

async function give(page: Page, way: string, buffer = scene) {
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: way, exact: true }).tap()
  await (await chooser).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer })
}

test('photos of a scene are taken over a bad network and kept with what they prove', async ({
  app,
  page,
}) => {
  await app.as(officer)
  await app.platform({ location: { latitude: 32.4, longitude: 105.8 } })
  const hub = await app.open('pages/invesEvidence/add', { id: '1' })
  await hub.getByText('制作现场检查（勘验）影像证据').tap()
  await page.getByRole('button', { name: '新增现场勘验影像证据' }).tap()
  const form = app.screen('pages/invesEvidence/photoEvidence/evidence')
  await expect(form.getByLabel('拍摄地点')).toHaveValue(/^禾川省.+号$/)

  await app.fault(filesApi.upload, 503, { times: 2 })
  await form.getByRole('button', { name: '添加照片' }).tap()
  await give(page, '拍摄')
  await expect(form.getByText('待上传')).toBeVisible()
  await form.getByRole('button', { name: '保存' }).tap()
  await expect(page.getByText('还有1张照片未上传')).toBeVisible()
  await form.getByLabel('拍摄内容').pressSequentially('货架 <b>&"100%#"')
  await form.getByLabel('证明内容').pressSequentially('经营场所')
  await form.getByRole('button', { name: '保存' }).tap()
  await expect(page.getByText('保存成功')).toBeVisible()
  await form.getByRole('button', { name: '返回' }).tap()
  const list = app.screen('pages/invesEvidence/photoEvidence/index')
  await expect(list.getByText('货架 <b>&"100%#"')).toBeVisible()
  const [{ id }] = (await app.call(proofPhotoApi.list, officer, { gpId: '1' })).data
  const { data } = await app.call(proofPhotoApi.detail, officer, { id: String(id) })
  expect(data).toMatchObject({ writType: 2, certifyContent: '经营场所' })
  expect(data.images!.split(',')).toHaveLength(1)
  await list.getByText('货架').tap()
  await form.getByText('文书预览并签字').tap()
  const viewer = app.screen('pages/comPages/webView/viewBook')
  await expect(viewer.locator('canvas').first()).toBeVisible()
})

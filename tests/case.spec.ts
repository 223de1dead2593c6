import type { Locator, Page } from '@playwright/test'
import { expect, test } from './app'

/** Moves a finger over something, by shares of its width and height. */
async function drag(page: Page, over: Locator, at: (share: number) => [x: number, y: number]) {
  const box = (await over.boundingBox())!
  const client = await page.context().newCDPSession(page)
  const touch = (share: number) => {
    const [x, y] = at(share)
    return [{ x: box.x + box.width * x, y: box.y + box.height * y }]
  }
  await client.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: touch(0) })
  for (let i = 1; i <= 20; i++)
    await client.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: touch(i / 20) })
  await client.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

const sign = (page: Page, canvas: Locator) =>
  drag(page, canvas, (share) => [0.3 + share * 0.4, 0.3 + 0.3 * Math.abs(Math.sin(share * 6))])

const swipeLeft = (page: Page, row: Locator) => drag(page, row, (share) => [0.9 - share * 0.8, 0.5])

test('a record on site: begun from its case, written, shown as a paper and signed', async ({ app, page }) => {
  await app.as('13800000001')
  const hub = await app.open('pages/invesEvidence/add', { id: '1' })
  await hub.getByText('制作现场检查（勘验）笔录').click()
  await page.getByRole('button', { name: '新增现场检查笔录' }).click()

  const form = app.screen('pages/invesEvidence/checkRecord/infoRecord')
  await expect(form.getByLabel('农业行政处罚机关全称')).toHaveValue('青穗市农业农村局')
  await form.getByLabel('检查地点').pressSequentially('东街12号 <b>&"100%"')
  // A phone that ends the app in the middle loses nothing.
  await page.waitForTimeout(600)
  await page.reload()
  await page.getByRole('button', { name: '继续填写' }).click()
  await expect(form.getByLabel('检查地点')).toHaveValue(/东街12号 <b>&"100%"$/)
  await form.getByText('输入现场检查情况').click()
  const editor = app.screen('pages/invesEvidence/checkRecord/detail')
  await expect(editor.getByPlaceholder('请输入检查情况')).toBeEditable()
  await editor.getByPlaceholder('请输入检查情况').pressSequentially('货架上有过期农药。')
  await editor.getByRole('button', { name: '确认' }).click()
  await expect(page.getByText('保存成功')).toBeVisible()
  await editor.getByRole('button', { name: '返回' }).last().click()
  await expect(form.getByText('已输入现场检查情况')).toBeVisible()

  await form.getByText('文书预览并签字').click()
  const viewer = app.screen('pages/comPages/webView/viewBook')
  await expect(viewer.locator('canvas').first()).toBeVisible()
  await viewer.getByRole('button', { name: '当事人签字' }).click()
  const signature = app.screen('pages/invesEvidence/signature/index')
  await signature.getByText('以上内容我已看过，情况属实。').click()
  await signature.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('请先完成签名')).toBeVisible()
  await sign(page, signature.locator('canvas'))
  await signature.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('签名成功')).toBeVisible()
  await expect(viewer.getByRole('button', { name: '见证人签字' })).toBeVisible()
})

test('a sampling voucher takes its products, its party and its officers from the case', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const hub = await app.open('pages/invesEvidence/add', { id: '1' })
  await hub.getByText('制作抽样取证凭证').click()
  await page.getByRole('button', { name: '新增' }).last().click()
  const form = app.screen('pages/invesEvidence/samplingForensics/addEdit')
  await expect(form.getByText('因你涉嫌')).toBeVisible()
  await expect(form.getByText('禾丰玉100,瑞田油139')).toBeVisible()
  await form.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('保存成功')).toBeVisible()
  await form.getByText('文书预览并签字').click()
  const viewer = app.screen('pages/comPages/webView/viewBook')
  await expect(viewer.locator('canvas').first()).toBeVisible()
})

test('a case is begun with a party that is found, named, searched for and deleted', async ({ app, page }) => {
  await app.as('13800000001')
  await app.platform({ location: 'refused' })
  const list = await app.open('pages/invesEvidence/index')
  await list.getByRole('button', { name: '新增' }).click()
  await page.getByPlaceholder('请搜索输入当事人').pressSequentially('利民')
  await page.locator('.new-case').getByText('利民').first().click()
  await page.getByRole('radio', { name: '农药' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  const hub = app.screen('pages/invesEvidence/add')
  await hub.getByRole('button', { name: '我知道啦' }).click()
  await hub.getByText('录入基本信息').click()
  const basics = app.screen('pages/invesEvidence/basicInfo/index')
  await expect(basics.getByText('利民')).toBeVisible()
  await basics.getByPlaceholder('请输入案件名称').pressSequentially('过期农药案')
  await basics.getByRole('button', { name: '确认' }).click()
  await expect(hub.getByText('过期农药案')).toBeVisible()
  await page.goBack()
  await expect(list.getByText('过期农药案')).toBeVisible()
  await list.getByRole('button', { name: '搜索' }).click()
  const search = app.screen('pages/invesEvidence/search')
  await search.getByPlaceholder('案件名称').pressSequentially('过期农药')
  await page.keyboard.press('Enter')
  await swipeLeft(page, search.getByText('过期农药案'))
  await search.getByRole('button', { name: '删除' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('删除成功')).toBeVisible()
  await page.goBack()
  await expect(list.getByText('过期农药案')).toHaveCount(0)
})

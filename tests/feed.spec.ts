import { feedRegistersApi } from '@/api/license/feed'
import { expect, test } from './app'
import { drag } from './fingers'

test('a feed is looked up by type, its maker by suggestion, and the way leads back', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  await app.open('pages/license/fodder/fodderRegister', { navTitle: '进口登记' })
  const imports = app.screen('pages/license/fodder/fodderRegister')
  const search = () => imports.getByRole('button', { name: '搜索', exact: true }).click()
  const count = async () => Number(await imports.locator('.totals b').first().textContent())
  await imports.getByRole('textbox').fill('外饲准字')
  await app.fault(feedRegistersApi.getTotal, 500, { times: 1 })
  await search()
  // The count, which failed, is asked for again with the next page.
  await expect(async () => {
    await imports.locator('.row').last().scrollIntoViewIfNeeded()
    await expect(imports.locator('.totals')).toContainText(/所有登记证 [1-9]/, { timeout: 300 })
  }).toPass()
  const all = await count()
  await imports.getByRole('button', { name: '全部' }).click()
  await imports.getByRole('button', { name: '换发进口饲料和饲添登记证' }).click()
  await expect(imports.locator('.row')).toHaveCount(0)
  await expect(imports.getByRole('textbox')).toHaveValue('外饲准字')
  await search()
  await imports.locator('.row').first().click()
  await expect(app.screen('pages/license/fodder/fodderRegisterDetail')).toContainText('换发进口饲料')
  await page.goBack()
  expect(await count()).toBeLessThan(all)

  await app.open('pages/license/fodder/fodderLicense', { navTitle: '生产许可' })
  const licences = app.screen('pages/license/fodder/fodderLicense')
  await licences.getByRole('textbox').fill('100%A&B(')
  await licences.getByRole('button', { name: '芦洲鱼米饲料100%A&B(合作)#2厂' }).click()
  await expect(licences.locator('.row').first()).toContainText('芦洲鱼米')
  const found = await licences.locator('.row').allTextContents()
  const related = licences.locator('.row').filter({ hasText: '批准文号' }).first()
  const number = (await related.locator('.heading dd').textContent())!
  await related.click()
  const licence = app.screen('pages/license/fodder/fodderLicenseDetail')
  await expect(licence).toContainText(number)
  const button = licence.getByRole('button', { name: /相关/ })
  const place = (await button.boundingBox())!
  await drag(page, { x: place.x + 30, y: place.y + 30 }, { x: -100, y: -150 }, 500)
  const moved = (await button.boundingBox())!
  expect(moved.y).toBeLessThan(place.y - 100)
  await button.click()
  await page.locator('.van-popup').getByRole('button', { name: '批准文号' }).click()

  const approvals = app.screen('pages/license/fodder/fodderNo')
  await expect(approvals.locator('.row').first()).toContainText(number)
  await approvals.getByRole('button', { name: '返回' }).click()
  await licence.getByRole('button', { name: '返回' }).click()
  await expect(licences.getByRole('textbox')).toHaveValue('芦洲鱼米饲料100%A&B(合作)#2厂')
  expect(await licences.locator('.row').allTextContents()).toEqual(found)
  await related.click()
  expect(await button.boundingBox()).toEqual(moved)
})

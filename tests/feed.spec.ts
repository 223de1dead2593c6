import { feedRegistersApi } from '@/api/license/feed'
import { expect, test } from './app'
import { drag } from './fingers'

test('an officer finds feeds by type and makers by suggestion, and going back he finds each page as he left it', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  await app.open('pages/license/fodder/fodderRegister', { navTitle: '进口登记' })
  const registrations = app.screen('pages/license/fodder/fodderRegister')
  const search = () => registrations.getByRole('button', { name: '搜索', exact: true }).click()
  const count = async () => Number(await registrations.locator('.totals b').first().textContent())

  await test.step('searches all registrations', async () => {
    await registrations.getByRole('textbox').fill('外饲准字')
    await app.fault(feedRegistersApi.getTotal, 500, { times: 1 })
    await search()
    // The count couldn't be loaded. It is asked for again with the next page.
    await expect(async () => {
      await registrations.locator('.row').last().scrollIntoViewIfNeeded()
      await expect(registrations.locator('.totals')).toContainText(/所有登记证 [1-9]/, { timeout: 300 })
    }).toPass()
  })

  await test.step('searches within one type', async () => {
    // The choice of a type empties the list, but keeps the text for a search within that type.
    const countOfAllTypes = await count()
    await registrations.getByRole('button', { name: '全部' }).click()
    await registrations.getByRole('button', { name: '换发进口饲料和饲添登记证' }).click()
    await expect(registrations.locator('.row')).toHaveCount(0)
    await expect(registrations.getByRole('textbox')).toHaveValue('外饲准字')
    await search()
    await registrations.locator('.row').first().click()
    await expect(app.screen('pages/license/fodder/fodderRegisterDetail')).toContainText('换发进口饲料')
    await page.goBack()
    expect(await count()).toBeLessThan(countOfAllTypes)
  })

  await app.open('pages/license/fodder/fodderLicense', { navTitle: '生产许可' })
  const licences = app.screen('pages/license/fodder/fodderLicense')
  const licence = app.screen('pages/license/fodder/fodderLicenseDetail')
  const approvals = app.screen('pages/license/fodder/fodderNo')
  const rowWithApprovals = licences.locator('.row').filter({ hasText: '批准文号' }).first()
  const relatedButton = licence.getByRole('button', { name: /相关/ })

  await test.step('finds a maker by a suggestion', async () => {
    // The maker's name holds signs that an address must not take for its own.
    await licences.getByRole('textbox').fill('100%A&B(')
    await licences.getByRole('button', { name: '芦洲鱼米饲料100%A&B(合作)#2厂' }).click()
    await expect(licences.locator('.row').first()).toContainText('芦洲鱼米')
  })
  const rowTexts = await licences.locator('.row').allTextContents()
  const licenceNumber = (await rowWithApprovals.locator('.heading dd').textContent())!

  const newPlace = await test.step('opens a licence, and moves the button that is in his way', async () => {
    await rowWithApprovals.click()
    await expect(licence).toContainText(licenceNumber)
    const holdingTime = 500
    const formerPlace = (await relatedButton.boundingBox())!
    await drag(page, { x: formerPlace.x + 30, y: formerPlace.y + 30 }, { x: -100, y: -150 }, holdingTime)
    const place = (await relatedButton.boundingBox())!
    expect(place.y).toBeLessThan(formerPlace.y - 100)
    return place
  })

  await test.step('opens the approvals of the maker', async () => {
    await relatedButton.click()
    await page.locator('.van-popup').getByRole('button', { name: '批准文号' }).click()
    await expect(approvals.locator('.row').first()).toContainText(licenceNumber)
  })

  await test.step('finds all as he left it on the way back, the button too', async () => {
    await approvals.getByRole('button', { name: '返回' }).click()
    await licence.getByRole('button', { name: '返回' }).click()
    await expect(licences.getByRole('textbox')).toHaveValue('芦洲鱼米饲料100%A&B(合作)#2厂')
    expect(await licences.locator('.row').allTextContents()).toEqual(rowTexts)
    await rowWithApprovals.click()
    expect(await relatedButton.boundingBox()).toEqual(newPlace)
  })
})

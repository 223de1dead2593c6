import type { Locator, Page } from '@playwright/test'
import { onsitePunishApi } from '@/api/onsitePunish'
import { expect, test } from './app'
import { signWithFinger } from './fingers'

const ITEMS = 'pages/summaryProcedure/simpleItem'

async function type(field: Locator, text: string) {
  await field.fill('')
  await field.pressSequentially(text)
}

const look = async (page: Page, name: string) => {
  if (!process.env.LOOK) return
  await page.waitForTimeout(300)
  await page.screenshot({ path: `${process.env.LOOK}/${name}.png` })
}

test('a fine on the spot is written item by item, left half-way, and signed', async ({ app, page }) => {
  test.slow()
  if (process.env.WIDE) await page.setViewportSize({ width: Number(process.env.WIDE), height: 700 })
  await app.as('13800000001')
  await app.platform({ location: 'refused' })
  const items = await app.open(ITEMS, { id: '4' })
  const go = (screen: Locator) => screen.getByRole('button', { name: '下一项' }).click()
  await expect(items.getByText('请维护案号')).toBeVisible()
  await look(page, '1-items')

  await items.getByText('案号', { exact: true }).click()
  const number = app.screen('pages/summaryProcedure/caseNum')
  await expect(number.getByText(/〕\d+号/)).toBeVisible()
  await look(page, '2-number')
  await type(number.getByLabel('收案序号'), '88')
  await go(number)
  await page.getByRole('button', { name: '否', exact: true }).click()

  // The case has its two officers, its party and its act already.
  const facts = app.screen('pages/summaryProcedure/lawFact/lawFact')
  await look(page, '3-form')
  await facts.getByRole('button', { name: '智能生成' }).click()
  await expect(page.getByText('请选择线索来源').last()).toBeVisible()
  await look(page, '3-form-fault')
  await facts.getByRole('button', { name: '线索来源' }).click()
  await page.getByRole('button', { name: '其他' }).click()
  await type(facts.getByRole('textbox', { name: '其他' }), '巡田&%#"》')
  await facts.getByRole('checkbox', { name: '现场照片' }).click()
  await look(page, '3-form-filled')
  await facts.getByRole('button', { name: '智能生成' }).click()
  const text = facts.getByPlaceholder('请输入违法事实')
  await expect(text).toHaveValue(/根据巡田&%#"》线索.+有.+的行为.+现场照片等证据/)
  await look(page, '3-facts')
  // He leaves half-way, and finds what stood there.
  await page.goBack()
  await expect(items.getByText(/〕88号/)).toBeVisible()
  await items.getByText('违法事实', { exact: true }).click()
  await page.getByRole('button', { name: '继续填写' }).click()
  await expect(text).toHaveValue(/巡田/)
  await go(facts)

  const content = app.screen('pages/summaryProcedure/punishContent/index')
  await expect(content.getByText(/的行为，违反了/)).toBeVisible()
  await look(page, '4-content')
  await go(content)
  await expect(page.getByText('请选择处罚决定')).toBeVisible()
  await content.getByText('罚款人民币').click()
  await type(content.getByLabel('罚款金额'), '1010')
  await content.getByText('当场缴纳').first().click()
  await expect(content.getByText('壹仟零壹拾元整')).toBeVisible()
  await content.getByRole('button', { name: '自由裁量权 选择' }).click()
  const search = app.screen('pages/summaryProcedure/punishContent/punishFreeSearch')
  await search.getByPlaceholder('违法行为').pressSequentially('台账')
  await page.keyboard.press('Enter')
  await search.getByText(/》：/).first().click()
  const levels = app.screen('pages/summaryProcedure/punishContent/punishChooseFreeSearch')
  await levels.getByRole('checkbox').nth(1).click()
  await look(page, '4-levels')
  await levels.getByRole('button', { name: '确认' }).click()
  await content.getByRole('button', { name: '违反条款 选择' }).click()
  const laws = app.screen('pages/summaryProcedure/punishContent/punishSearch')
  await laws.getByPlaceholder('法律法规').pressSequentially('标签')
  await page.keyboard.press('Enter')
  await laws.getByRole('checkbox').first().click()
  await look(page, '4-laws')
  await laws.getByRole('button', { name: '确认' }).click()
  await look(page, '4-content-filled')
  await app.fault(onsitePunishApi.saveClauseBasis, 500, { times: 1 })
  await go(content)
  await expect(content.getByText('处罚决定', { exact: true })).toBeVisible()
  await go(content)

  const remedies = app.screen('pages/summaryProcedure/tellItem')
  await look(page, '5-remedies')
  await type(remedies.getByLabel('行政诉讼机构'), '东篱区')
  await expect(remedies.getByText('东篱区人民法院')).toBeVisible()
  await go(remedies)

  const place = app.screen('pages/summaryProcedure/punishLocation')
  await look(page, '6-place')
  await go(place)
  await expect(page.getByText('请输入或定位处罚地点')).toBeVisible()
  await type(place.getByPlaceholder('请输入处罚地点'), '东篱市场3号&%#')
  await go(place)

  const paper = app.screen('pages/comPages/webView/procedureViewBook')
  await expect(paper.locator('canvas').first()).toBeVisible()
  await look(page, '7-paper')
  await paper.getByRole('button', { name: '当事人签收' }).click()
  const signature = app.screen('pages/invesEvidence/signature/index')
  await signWithFinger(page, signature.locator('canvas'))
  await signature.getByRole('button', { name: '保存' }).click()
  await paper.getByRole('button', { name: '启用签字签章' }).click()
  await type(page.getByLabel('电子签章密码'), 'Yinzhang@2026')
  await page.getByRole('button', { name: '确定' }).click()
  await expect(paper.getByRole('button', { name: '停用电子签章' })).toBeVisible()
  await look(page, '7-signed')
  await page.goBack()
  await expect(items.getByText('已签字确认')).toBeVisible()
  await look(page, '8-items')

  // The current form of the same case says the same.
  const current = await app.open('pages/summaryProcedure/newVersionSumPro/seeFile', { id: '4' })
  await expect(current.getByText('罚款1010.00元；')).toBeVisible()
  await expect(current.getByText(/〕88号/)).toBeVisible()
  await expect(current.getByText(/签收时间：\d+年/)).toBeVisible()
  await look(page, '9-current')
})

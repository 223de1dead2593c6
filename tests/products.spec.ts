import { gpBasicApi } from '@/api/case/investigation'
import { proofSamplingApi } from '@/api/case/sampling'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { processApi } from '@/api/workflow'
import { expect, test, type App } from './app'
import { approve } from './approve'
import { drag } from './fingers'
import { encryptedForStore } from './signIn'

const LONG_NAME =
  '番茄专用复合型广谱杀菌杀虫可湿性粉剂A&B50%#1<b>第三代增强配方升级版大包装农场专供装（内附说明）'

/** The `pagetype` by which the list of products shows those of the open case. */
const PRODUCTS_OF_CASE = '5'

/** The pages on which the products of a document and of its case are chosen and entered. */
const screens = (app: App) => ({
  list: app.screen('pages/invesEvidence/samplingForensics/proList'),
  documentEntry: app.screen('pages/comPages/checkPro/proConfirm'),
  caseEntry: app.screen('pages/comPages/checkPro/entryPro'),
  search: app.screen('pages/comPages/checkPro/index'),
  spec: app.screen('pages/comPages/checkPro/proSpec'),
})

test('a voucher lists what was sampled, and is sealed by approval', async ({ app, page }) => {
  test.setTimeout(60_000)
  await app.as('13800000001')
  const hub = await app.open('pages/invesEvidence/add', { id: '1' })
  await hub.getByText('制作抽样取证凭证').click()
  await page.getByRole('button', { name: '新增' }).last().click()
  const form = app.screen('pages/invesEvidence/samplingForensics/addEdit')
  await form.getByText('抽样取证物品').click()

  const { list, documentEntry, search, spec } = screens(app)
  await test.step('completes a product of the case, though its save fails once', async () => {
    await list.getByText('禾丰玉100').click()
    await documentEntry.getByLabel('样品数量').pressSequentially('1.5')
    await documentEntry.getByLabel('样本基数').pressSequentially('20箱')
    await documentEntry.getByText('100g/袋').click()
    await spec.getByRole('button', { name: 'x', exact: true }).click()
    await spec.getByLabel('产品规格').pressSequentially('20')
    await spec.getByRole('button', { name: '袋/箱' }).click()
    await spec.getByRole('button', { name: '确认' }).click()
    await expect(documentEntry.getByText('100g/袋x20袋/箱')).toBeVisible()
    // A bare number gets the unit in which the product is packed: 袋.
    await expect(documentEntry.getByLabel('样品数量')).toHaveValue('1.5袋')
    await expect(documentEntry.getByLabel('样本基数')).toHaveValue('20箱')
    // The product is saved in the library, in the case and in the voucher. Only the last of these requests fails. The
    // form keeps its texts, and the double tap that follows adds the product only once.
    await app.fault(proofSamplingApi.proSave, 500, { times: 1 })
    await documentEntry.getByRole('button', { name: '确认' }).click()
    await expect(page.getByText('服务器异常')).toBeVisible()
    await documentEntry.getByRole('button', { name: '确认' }).dblclick()
    await expect(documentEntry).toHaveCount(0)
  })

  await test.step('puts a product of the library in the place of the other', async () => {
    const other = (await list.getByText('瑞田油139').boundingBox())!
    await drag(page, { x: 300, y: other.y + 10 }, { x: -150, y: 0 })
    await list.getByRole('button', { name: '删除' }).last().click()
    await page.getByRole('button', { name: '确定' }).last().click()
    await expect(list.getByText('瑞田油139')).toHaveCount(0)
    await list.getByRole('button', { name: '选择添加' }).click()
    await search.getByPlaceholder('关键字搜索物品').pressSequentially('玉1')
    await search.getByPlaceholder('关键字搜索物品').press('Enter')
    // The first hit is the product that the voucher has already.
    await search.locator('.paged-row').nth(1).click()
    await expect(documentEntry.getByLabel('物品名称')).not.toHaveValue('')
    // The library doesn't name the maker's licence, which a voucher needs.
    await documentEntry.getByRole('button', { name: '确认' }).click()
    await expect(page.getByText('请输入单位许可号', { exact: true }).last()).toBeVisible()
    await documentEntry.getByLabel('物品名称').fill('')
    await documentEntry.getByLabel('物品名称').pressSequentially(LONG_NAME)
    await documentEntry.getByLabel('单位许可号').pressSequentially('禾川许字第9号')
    await documentEntry.getByText('请输入物品规格').click()
    await spec.getByLabel('产品规格').pressSequentially('5kg/桶')
    await spec.getByRole('button', { name: '确认' }).click()
    await documentEntry.getByLabel('样品数量').pressSequentially('1')
    await documentEntry.getByLabel('样本基数').pressSequentially('10')
    await documentEntry.getByRole('button', { name: '确认' }).click()
    await expect(list.getByText(LONG_NAME)).toBeVisible()
    await page.goBack()
    await expect(form.getByText(`禾丰玉100,${LONG_NAME}`)).toBeVisible()
  })

  const viewer = app.screen('pages/comPages/webView/viewBook')
  await test.step('has the party sign', async () => {
    await form.getByText('文书预览并签字').click()
    await viewer.getByRole('button', { name: '当事人签字' }).click()
    const signature = app.screen('pages/invesEvidence/signature/index')
    await signature.getByText('以上内容我已看过，情况属实。').click()
    const pad = (await signature.locator('canvas').boundingBox())!
    await drag(page, { x: pad.x + 60, y: pad.y + 80 }, { x: 120, y: 60 })
    await signature.getByRole('button', { name: '保存' }).click()
    await expect(page.getByText('签名成功')).toBeVisible()
  })

  await viewer.getByRole('button', { name: '申请盖章' }).click()
  const sealRequested = page.waitForResponse((one) =>
    one.url().includes(processApi.processEleSigExaSave.path),
  )
  await page.getByRole('button', { name: '正常审批盖章' }).click()
  const { businessId } = (await (await sealRequested).json()) as { businessId: string }
  await expect(viewer.getByRole('button', { name: '流转记录' })).toBeVisible()
  await approve(app, '抽样取证', businessId)
  await page.goBack()

  await test.step('sees the sealed voucher', async () => {
    // The voucher counts as signed only when the witness has signed it, too.
    await expect(form.getByText('请签字确认')).toBeVisible()
    await page.goBack()
    await expect(page.getByText('已盖章')).toBeVisible()
    await page.getByText('已盖章').click()
    await form.getByText('文书预览并签字').click()
    await expect(viewer.locator('canvas').first()).toBeVisible()
  })
})

test('a product is found by its code and copied for the text of a record, and the case takes it only once', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  // The first pesticide of the sample registry. Its number names a year, which is counted back from this one.
  const registrationNumber = `PD${new Date().getFullYear() - 4}690001`
  await app.platform({ scan: `https://codes.example/pesticide?c=${registrationNumber}` })
  await app.open('pages/invesEvidence/add', { id: '4' })
  await page.getByText('制作现场检查（勘验）笔录').click()
  await page.getByRole('button', { name: '新增现场检查笔录' }).click()
  await page.getByText('输入现场检查情况').click()
  await page.getByRole('button', { name: '插入产品信息' }).click()

  const { list, caseEntry, search, spec } = screens(app)
  await list.getByRole('button', { name: '选择添加' }).click()
  await search.getByRole('button', { name: '扫码' }).click()
  await search.getByText(registrationNumber).click()
  await expect(caseEntry.getByLabel('农药名称')).toHaveValue('5%吡虫啉可湿性粉剂')
  await caseEntry.getByText('请输入产品规格').click()
  await spec.getByLabel('产品规格').pressSequentially('9g/袋')
  await spec.getByRole('button', { name: '确认' }).click()
  await caseEntry.getByRole('button', { name: '确认' }).click()
  // The record asked for a product, so that adding one leads back to the record.
  await expect(app.screen('pages/invesEvidence/checkRecord/detail')).toBeInViewport()
  const copied = () => page.evaluate(() => navigator.clipboard.readText())
  await expect
    .poll(copied)
    .toMatch(
      new RegExp(`^农药名称：5%吡虫啉可湿性粉剂，登记证号：${registrationNumber}，标称生产单位：.*9g/袋$`),
    )

  // The officer types the same product, which is refused.
  await page.getByRole('button', { name: '插入产品信息' }).click()
  await list.getByRole('button', { name: '手动录入' }).click()
  await caseEntry.getByRole('button', { name: '确认' }).click()
  await expect(page.getByText('请输入农药名称', { exact: true }).last()).toBeVisible()
  await caseEntry.getByLabel('农药名称').pressSequentially('5%吡虫啉可湿性粉剂')
  await caseEntry.getByLabel('登记证号').pressSequentially(registrationNumber)
  await caseEntry.getByLabel('标称生产单位').pressSequentially('青穗植保化工有限公司')
  await caseEntry.getByText('请输入产品规格').click()
  await spec.getByLabel('产品规格').pressSequentially('9g/袋')
  await spec.getByRole('button', { name: '确认' }).click()
  await caseEntry.getByRole('button', { name: '确认' }).click()
  await expect(page.getByText('您已添加过此产品')).toBeVisible()
  await expect(caseEntry.getByLabel('登记证号')).toHaveValue(registrationNumber)
})

test('two officers correct a product of a fine on the spot, and neither loses his words unasked', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  // Usually the page with the fine's documents stores the fine as the open case. Here the test does so itself. For
  // that some page of the app has to be open. Any will do but the workbench, which would close the case again.
  await app.open('pages/comPages/insertProduct')
  const encryptedCase = encryptedForStore({ id: '1', lawTypeCode: '1' })
  await page.evaluate((value) => localStorage.setItem('summaryFilePro', value), encryptedCase)
  await app.open('pages/invesEvidence/samplingForensics/proList', { pagetype: PRODUCTS_OF_CASE })
  const { list, caseEntry } = screens(app)
  await list.getByText('金谷豆178').click()
  await caseEntry.getByLabel('品种名称').press('End')
  await caseEntry.getByLabel('品种名称').pressSequentially('号')
  const colleague = '13800000002'
  // The colleague corrects the same product meanwhile. A field that only he changed stays his; about one that both
  // changed the officer is asked.
  const storedProducts = async () =>
    (await app.call(gpBasicApi.gpProofProduct, colleague, { simpleProcedureId: '1' })).data
  const stored = (await storedProducts()).find((one) => one.name === '金谷豆178')!
  const theirs = { ...stored, name: '金谷豆179', brand: '金谷', simpleProcedureId: '1' }
  await app.call(summaryProcedureApi.modifySimpleProduct, colleague, theirs)
  await caseEntry.getByRole('button', { name: '确认' }).click()
  await expect(page.getByText('品种名称：金谷豆179', { exact: true })).toBeVisible()
  await page.getByRole('button', { name: '继续保存' }).click()
  await expect(list.getByText('金谷豆178号')).toBeVisible()
  expect(await storedProducts()).toContainEqual(
    expect.objectContaining({ name: '金谷豆178号', brand: '金谷' }),
  )
})

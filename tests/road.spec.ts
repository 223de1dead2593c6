import { statisticsApi } from '@/api/statistics'
import { processApi } from '@/api/workflow'
import { workPlanApi, type SavedPlan } from '@/api/workPlan'
import { expect, test } from './app'
import { signWithFinger } from './fingers'

const CHECK = 'pages/lawEnforcementCheck/'
const CASE = 'pages/invesEvidence/'
/** A query for the cases of all times, areas and procedures. */
const everyCase = { beginDate: '', endDate: '', areaId: '', generalOrSimple: -1 }
const [officer, colleague, head] = ['13800000001', '13800000002', '13800000010']

// A server of its own serves the app here, and passes its requests on to the back end, as to a real one.
test.use({ foreign: true })

test('from the approved plan through its inspection to a case, signed, sealed, filed and counted', async ({
  app,
  page,
}) => {
  test.setTimeout(120_000)
  const task = app.screen('pages/process/detail')
  async function openTask(loginName: string, title: RegExp) {
    await app.as(loginName)
    await app.platform({ location: 'refused' })
    // The app starts anew only from another page: a change after the # doesn't load it again.
    await page.goto('about:blank')
    const list = await app.open('pages/process/index', { tab: '1' })
    await list.getByRole('button', { name: title }).click()
  }
  const lawTypes = await app.call(statisticsApi.statisticsLawType, officer, everyCase)
  const { caseCount } = lawTypes.data.find((one) => one.varietyType === '种子')!

  await test.step('the head of the office approves the plan', async () => {
    const planned = await app.call(workPlanApi.save, officer, {
      id: '',
      planName: '秋粮种子检查',
      planDesc: '',
      urgentDegree: '1',
      planBeginTime: '2026-12-01',
      // So late that the inspection is on time whenever this test runs.
      planEndTime: '2099-12-31',
      taskAssignList: [{ checkObjectId: '2', checkObject: '', checkPersonId: '1,2', checkPerson: '' }],
    })
    // This answer has its fields beside the code, and not in `data` as most others.
    const { processKey, businessTable, businessId } = planned as unknown as SavedPlan
    const start = { procDefKey: processKey, businessTable, businessId, title: '秋粮种子检查' }
    await app.call(processApi.start, officer, start)
    await openTask(head, /秋粮种子检查/)
    await task.getByRole('button', { name: '同意' }).click()
    await expect(page.getByText('提交成功')).toBeVisible()
  })

  const check = app.screen(`${CHECK}checkRecord`)
  await test.step('takes the task up as an inspection', async () => {
    await openTask(officer, /秋粮种子检查/)
    await task.getByText('打开办理').click()
    await app.screen('pages/taskTracking/checkDetail').getByRole('button', { name: '执法检查' }).click()
    await check.getByRole('button', { name: '检查单号' }).click()
    await app.screen(`${CHECK}checkNo/checkNo`).getByRole('button', { name: '下一项' }).click()
    await app.screen(`${CHECK}checkAddress/checkAddress`).getByRole('button', { name: '下一项' }).click()
    const items = app.screen(`${CHECK}checkProject/checkProject`)
    await items.getByRole('checkbox').first().click()
    await items.getByRole('button', { name: '下一项' }).click()
  })

  await test.step('finds a violation on site', async () => {
    const site = app.screen(`${CHECK}liveCheck/liveCheck`)
    await site.getByText('主体检查').click()
    const partyCheck = app.screen(`${CHECK}liveCheck/liveMainCheck`)
    await partyCheck.getByRole('radio', { name: '存在违法行为' }).click()
    await partyCheck.getByRole('button', { name: '主体检查完成' }).click()
    await site.getByRole('button', { name: '下一项' }).click()
  })

  await test.step('writes the result, and has the record signed', async () => {
    const result = app.screen(`${CHECK}checkResult/checkResult`)
    await result.getByRole('button', { name: '智能生成' }).click()
    await expect(result.getByLabel('检查结果')).not.toHaveValue('')
    await result.getByRole('button', { name: '下一项' }).click()
    // He sends the rating without a star. The app then offers to put the party on the red or black list, and he
    // declines.
    await result.getByRole('button', { name: '提交' }).click()
    await result.getByRole('dialog').getByRole('button', { name: '取消' }).click()
    const record = app.screen(`${CHECK}checkRecord/checkRecord`)
    await record.getByRole('button', { name: '签字确认' }).click()
    const signature = app.screen('components/pageHorizontal/pageHorizontalSign')
    await signWithFinger(page, signature.locator('canvas'))
    await signature.getByRole('button', { name: '保存' }).click()
    await expect(record.getByRole('button', { name: '重签' })).toBeVisible()
    await record.getByRole('button', { name: '返回' }).click()
  })

  const hub = app.screen(`${CASE}add`)
  await test.step('makes a case of the violation', async () => {
    await check.getByText('转调查取证').click()
    await app.screen(`${CHECK}liveCheck/liveProductCat`).getByText('种子').click()
    await page.getByRole('dialog', { name: '新增' }).getByRole('button', { name: '确定' }).click()
    await hub.getByRole('button', { name: '我知道啦' }).click()
  })

  const [, gpId] = /add\?id=(\d+)/.exec(page.url())!

  await test.step('writes a voucher, has it signed and asks for the seal', async () => {
    await hub.getByText('制作抽样取证凭证').click()
    await page.getByRole('button', { name: '新增' }).last().click()
    const voucher = app.screen(`${CASE}samplingForensics/addEdit`)
    await voucher.getByRole('button', { name: '保存' }).click()
    await expect(page.getByText('保存成功')).toBeVisible()
    await voucher.getByText('文书预览并签字').click()
    const viewer = app.screen('pages/comPages/webView/viewBook')
    await viewer.getByRole('button', { name: '当事人签字' }).click()
    const signature = app.screen(`${CASE}signature/index`)
    await signWithFinger(page, signature.locator('canvas'))
    await signature.getByRole('button', { name: '保存' }).click()
    await expect(page.getByText('签名成功')).toBeVisible()
    await viewer.getByRole('button', { name: '申请盖章' }).click()
    await page.getByRole('button', { name: '正常审批盖章' }).click()
    await expect(page.getByText('发起审批成功')).toBeVisible()
  })

  await test.step('the head of the office seals the voucher', async () => {
    await openTask(head, /抽样取证凭证/)
    await task.getByRole('button', { name: '盖章', exact: true }).click()
    await expect(page.getByText('盖章成功')).toBeVisible()
    await task.getByRole('button', { name: '同意' }).click()
    await expect(page.getByText('提交成功')).toBeVisible()
  })

  // Officers send a case to its approvers at the desktop. The back end does that part under "/stand-in".
  const sheet = new URLSearchParams({ code: 'gp_filing', gpId })
  await fetch(`${app.backend}/stand-in/approvals`, { method: 'POST', body: sheet })

  await test.step('the case is approved', async () => {
    for (const approver of [colleague, head]) {
      await openTask(approver, /利民种子门市部.*立案审批/)
      await task.getByLabel('审批信息').fill('同意立案')
      await task.getByRole('button', { name: '同意' }).click()
      await expect(page.getByText('提交成功')).toBeVisible()
    }
  })

  await app.as(officer)
  await page.goto('about:blank')
  const ownProcesses = await app.open('pages/process/index', { tab: '3' })

  await test.step('finds the case in plan, dashboard and reports', async () => {
    await expect(ownProcesses.getByRole('button', { name: /利民种子门市部.*立案审批/ })).toContainText(
      '审核通过',
    )
    const plans = await app.open('pages/taskTracking/index')
    const plan = plans.getByRole('article').filter({ hasText: '秋粮种子检查' })
    await expect(plan).toContainText(/完成.*检查总数\s*1.*按时\s*1.*未完成\s*0.*违法\s*1/s)
    const figures = await app.open('pages/index/statistics')
    await figures.getByRole('button', { name: /种子/ }).click()
    const counted = app.screen('pages/index/statisticsCase')
    await expect(counted.getByRole('heading', { level: 2 })).toContainText(`${caseCount + 1}件`)
    await expect(counted.locator('.paged-row').first()).toContainText('利民种子门市部')
    const reports = await app.open('pages/caseReport/list')
    await reports.locator('.paged-row button').first().click()
    await expect(app.screen('pages/caseReport/detail')).toContainText('利民种子门市部')
  })
})

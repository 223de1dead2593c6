import { proofImageApi } from '@/api/case/extraction'
import { gpBasicApi } from '@/api/case/investigation'
import { FILE_PATH } from '@/api/paths'
import { processApi } from '@/api/workflow'
import { VIDEO } from '@/rules/evidenceKinds'
import { readPdf } from '../backend/documents/readPdf'
import { expect, holdRequests, eachTry, loseAnswer, test, type App } from './app'

/**
 * Signs another officer in on the same phone. The app starts anew only from another page: a change after the # doesn't
 * load it again.
 */
async function handTo(app: App, loginName: string) {
  await app.as(loginName)
  await app.page.goto('about:blank')
}

test('a seal is asked for, put on the paper by its approver, and seen by who asked', async ({
  app,
  page,
}) => {
  const hub = app.screen('pages/invesEvidence/add')

  await test.step('an officer asks for the seal, and can no longer change the document', async () => {
    await app.as('13800000001')
    await app.open('pages/invesEvidence/add', { id: '1' })
    await hub.getByText('制作抽样取证凭证').click()
    await page.getByRole('button', { name: '新增' }).last().click()
    const voucher = app.screen('pages/invesEvidence/samplingForensics/addEdit')
    await voucher.getByRole('button', { name: '保存' }).click()
    await expect(page.getByText('保存成功')).toBeVisible()
    await voucher.getByText('文书预览并签字').click()
    await page.getByRole('button', { name: '申请盖章' }).click()
    await page.getByRole('button', { name: '正常审批盖章' }).click()
    await expect(page.getByText('发起审批成功')).toBeVisible()
    await page.goBack()
    await expect(voucher.getByText('文书审批中，不能修改')).toBeVisible()
    await expect(voucher.getByRole('button', { name: '保存' })).toHaveCount(0)
    await voucher.getByText('抽样取证物品').click()
    const products = app.screen('pages/invesEvidence/samplingForensics/proList')
    await expect(products.getByText('禾丰玉100')).toBeVisible()
    await expect(products.getByRole('button', { name: '手动录入' })).toHaveCount(0)
  })

  await test.step('the approver puts the seal on the paper, and agrees', async () => {
    await handTo(app, '13800000010')
    const workbench = await app.open('pages/index/index')
    await page.route(/file\/download/, (route) => route.abort())
    await workbench.getByRole('button', { name: '待办工作' }).click()
    await app
      .screen('pages/process/index')
      .getByRole('button', { name: /抽样取证凭证/ })
      .click()
    const task = app.screen('pages/process/detail')
    // The approver can't seal a paper that his phone can't show.
    await expect(task.getByText('文件无法显示')).toBeVisible()
    await expect(task.getByRole('button', { name: '盖章', exact: true })).toBeDisabled()
    await page.unroute(/file\/download/)
    await task.getByRole('button', { name: '重试' }).click()
    await expect(task.locator('canvas').first()).toBeVisible()
    // He can agree only once the seal is on the paper.
    await expect(task.getByRole('button', { name: '同意' })).toHaveCount(0)
    await task.getByRole('button', { name: '盖章', exact: true }).click()
    await expect(page.getByText('盖章成功')).toBeVisible()
    await task.getByRole('button', { name: '同意' }).click()
    await expect(page.getByText('提交成功')).toBeVisible()
    await expect(app.screen('pages/process/index').getByText('暂无数据')).toBeVisible()
  })

  await test.step('the officer who asked sees that the document is sealed', async () => {
    await handTo(app, '13800000001')
    await app.open('pages/invesEvidence/add', { id: '1' })
    await hub.getByText('1份抽样取证凭证').click()
    await expect(app.screen('pages/invesEvidence/samplingForensics/index').getByText('已盖章')).toBeVisible()
  })
})

test('a decision changes hands, comes back once, and is approved; each reads what was said before', async ({
  app,
  page,
}) => {
  test.slow()
  const startOfApproval = await fetch(`${app.url}/stand-in/approvals`, {
    method: 'POST',
    body: new URLSearchParams({ code: 'gp_decision_approval', gpId: '1', stateHearing: '当事人未申辩' }),
  })
  expect(await startOfApproval.text()).toContain('已发起审批')
  // The film belongs to the samples.
  const images = `${FILE_PATH}/file/download?uploadPath=equipment/1-1.mp4`
  const film = { gpId: '1', type: VIDEO, typeName: '现场录像', images }
  // So many that one has to scroll to the last.
  for (let i = 0; i < 20; i++) await app.call(proofImageApi.save, '13800000001', film)
  const task = app.screen('pages/process/detail')
  const people = app.screen('pages/process/approvePeople')

  /** Answers the text of the paper that the officer approves. */
  async function openTask(loginName: string) {
    await handTo(app, loginName)
    const list = await app.open('pages/process/index', { tab: '1' })
    const file = page.waitForResponse(/file\/download/)
    await list.getByRole('button', { name: /行政处罚决定审批/ }).click()
    await expect(task.locator('canvas').first()).toBeVisible()
    return (await readPdf(await (await file).body())).text
  }
  async function decide(opinion: string, button: string) {
    await task.getByLabel('审批信息').pressSequentially(opinion)
    await task.getByRole('button', { name: button }).click()
  }

  // The list of approvers comes in two pages here: the second one holds only the last officer.
  await page.route(
    /nextNodesUser/,
    async (route) => {
      const address = route.request().url()
      const response = await route.fetch({ url: address.replace('current=2', 'current=1') })
      const { data, ...reply } = (await response.json()) as { data: { records: object[] } }
      const isFirstPage = address.includes('current=1')
      const records = isFirstPage ? data.records.slice(0, -1) : data.records.slice(-1)
      await route.fulfill({ json: { ...reply, data: { total: data.records.length, records } } })
    },
    { times: 2 },
  )

  await test.step('the first approver names the next one', async () => {
    await openTask('13800000002')
    await decide('<img src=x onerror=alert(1)>事实清楚', '同意')
    await expect(people.getByRole('checkbox')).toHaveCount(5)
    await people.getByRole('button', { name: '确认' }).click()
    await expect(page.getByText('请选择审批人').last()).toBeVisible()
    await people.getByRole('checkbox', { name: '冯满仓' }).click()
    await people.getByRole('button', { name: '全部节点' }).click()
    await expect(people.getByRole('button', { name: /法制审核\s*1/ })).toBeVisible()
    await people.getByRole('button', { name: '确认' }).click()
    await expect(page.getByText('提交成功')).toBeVisible()
  })

  await test.step('the second one reads the opinion, and sends the decision back', async () => {
    expect(await openTask('13800000005')).toContain('事实清楚')
    await task.getByRole('tab', { name: '流程信息' }).click()
    await expect(task.getByText('<img src=x onerror=alert(1)>事实清楚')).toBeVisible()
    await task.getByRole('tab', { name: '表单信息' }).click()
    await decide('请补充证据', '退回')
    await page.getByRole('button', { name: '确定' }).click()
    await expect(page.getByText('请选择回退节点').last()).toBeVisible()
    await page.getByRole('button', { name: '执法机构负责人审批' }).click()
    await page.getByRole('button', { name: '确定' }).click()
    await expect(page.getByText('回退成功')).toBeVisible()
  })

  await test.step('the first one approves it again, gets no answer, and changes his mind too late', async () => {
    await openTask('13800000002')
    await decide('已补充', '同意')
    await people.getByRole('checkbox', { name: '冯满仓' }).click()
    await page.route(/\/audit$/, loseAnswer, eachTry)
    await people.getByRole('button', { name: '确认' }).click()
    await expect(page.getByText('未收到服务器答复')).toBeVisible()
    await task.getByRole('button', { name: '退回' }).click()
    await expect(page.getByText('此前的“同意”已提交，未执行“退回”')).toBeVisible()
  })

  await test.step('the second one reads the corrected sheet, and agrees', async () => {
    const sheet = await openTask('13800000005')
    expect(sheet).toContain('已补充')
    expect(sheet).not.toContain('事实清楚')
    await task.getByText('预览普通程序').click()
    const papers = app.screen('pages/gpPreview/index')
    await papers.getByText('行政处罚决定审批表').click()
    await expect(papers.locator('canvas').first()).toBeVisible()
    await page.goBack()
    await expect(papers.locator('canvas').first()).toBeHidden()
    await papers.getByText('证据材料').click()
    await papers.getByText('现场录像').last().click()
    const video = papers.locator('video')
    await expect.poll(() => video.evaluate((one: HTMLVideoElement) => one.duration)).toBeGreaterThan(0)
    await expect(papers.getByRole('button', { name: '关闭' })).toBeInViewport()
    await page.goBack()
    await expect(video).toHaveCount(0)
    await page.goBack()
    await decide('同意', '同意')
    await expect(page.getByText('提交成功')).toBeVisible()
  })

  await test.step('the head of the office agrees without a word', async () => {
    await openTask('13800000010')
    const approvals: string[] = []
    page.on('request', (request) => {
      if (request.url().endsWith('/audit')) approvals.push(request.url())
    })
    const opinion = page.waitForRequest(/opinionUpdate$/)
    await task.getByRole('button', { name: '同意' }).dblclick()
    await expect(page.getByText('提交成功')).toBeVisible()
    // The approver wrote no opinion, so the sheet says what he decided.
    expect((await opinion).postDataJSON()).toMatchObject({ officeOpinion: '同意' })
    expect(approvals).toHaveLength(1)
  })

  await test.step('the officer who asked sees the decision approved', async () => {
    await handTo(app, '13800000001')
    const ownProcesses = await app.open('pages/process/index', { tab: '3' })
    await expect(ownProcesses.getByRole('button', { name: /行政处罚决定审批/ })).toContainText('审核通过')
  })
})

test('a phone call is written down, comes back to be corrected, and carries what each said', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const menu = await app.open('pages/process/index', { tab: '4' })

  const start = app.screen('pages/process/start')
  await test.step('an officer writes the call down', async () => {
    await menu.getByText('来电处理').click()
    await start.getByRole('button', { name: '启动' }).click()
    await expect(page.getByText('请选择来电分类')).toBeVisible()
    await start.getByRole('radio', { name: '投诉举报' }).click()
    await start.getByLabel('电话信息').pressSequentially('群众反映种子发芽率低。')
  })

  await test.step("he can't start the process, and finds again what he has typed", async () => {
    await app.fault(processApi.start, 500, { times: 1 })
    const title = start.getByLabel('流程标题')
    const proposed = await title.inputValue()
    // Without a title the process gets the proposed one.
    await title.fill(' ')
    const startRequest = page.waitForRequest(/\/start$/)
    await start.getByRole('button', { name: '启动' }).click()
    expect((await startRequest).postDataJSON()).toMatchObject({ title: proposed })
    await expect(page.getByText('服务器异常')).toBeVisible()
    await title.fill('种子投诉来电')
    await page.goBack()
    await menu.getByText('来电处理').click()
    await page.getByRole('button', { name: '继续填写' }).click()
    await expect(title).toHaveValue('种子投诉来电')
    await start.getByRole('button', { name: '启动' }).click()
    await expect(page.getByText('启动成功')).toBeVisible()
    await expect(menu.getByRole('tab', { name: '待办工作' })).toHaveAttribute('aria-selected', 'true')
  })

  await handTo(app, '13800000002')
  const list = await app.open('pages/process/index', { tab: '1' })

  const task = app.screen('pages/process/detail')
  await test.step('a colleague sends the call back', async () => {
    await list.getByRole('button', { name: /种子投诉来电/ }).click()
    await task.getByRole('button', { name: '退回' }).click()
    await page.getByRole('button', { name: '发起申请' }).click()
    await page.getByRole('button', { name: '确定' }).click()
    await expect(page.getByText('回退成功')).toBeVisible()
  })

  await test.step('the officer corrects the call from the message about it', async () => {
    await handTo(app, '13800000001')
    const messages = await app.open('pages/messageList/index')
    const returned = messages.getByRole('article').filter({ hasText: '已退回：种子投诉来电' })
    const markedAsRead = page.waitForRequest(/message\/setRead\?/)
    // Other back ends name the officer of the next step, and the app has to send his id.
    await page.route(
      /getTaskDef/,
      async (route) => {
        const response = await route.fetch()
        await route.fulfill({ json: { ...((await response.json()) as object), userId: '2' } })
      },
      { times: 1 },
    )
    await returned.getByRole('button', { name: '查看详情' }).click()
    await markedAsRead
    await task.getByLabel('电话信息').fill('群众反映种子发芽率低，已留样。')
    const approval = page.waitForRequest(/\/audit$/)
    await task.getByRole('button', { name: '重新提交' }).click()
    expect((await approval).postData()).toMatch(/\buserId=2&nextTaskDefKey=\w/)
    await expect(page.getByText('提交成功')).toBeVisible()
  })

  await test.step('a colleague approves the corrected call', async () => {
    await handTo(app, '13800000002')
    await app.open('pages/process/index', { tab: '1' })
    await list.getByRole('button', { name: /种子投诉来电/ }).click()
    await expect(task.getByText('群众反映种子发芽率低，已留样。')).toBeVisible()
    await expect(task.getByText('上传附件')).toHaveCount(0)
    await task.getByLabel('审批信息').pressSequentially('请<b>核实</b>')
    // Somebody else wrote into the card while it was open here. It is saved whole, so his words have to be sent too.
    await page.route(/ReceiveCallCard\/queryById/, async (route) => {
      const response = await route.fetch()
      const card = (await response.json()) as object
      await route.fulfill({ response, json: { ...card, dealwith: '已派员核查' } })
    })
    const saved = page.waitForRequest(/ReceiveCallCard\/save$/)
    await task.getByRole('button', { name: '同意' }).click()
    const people = app.screen('pages/process/approvePeople')
    await people.getByRole('checkbox', { name: '冯满仓' }).click()
    await people.getByRole('button', { name: '确认' }).click()
    expect((await saved).postDataJSON()).toMatchObject({ dealwith: '已派员核查' })
    await expect(page.getByText('提交成功')).toBeVisible()
  })

  await test.step('the next approver reads the opinion', async () => {
    await handTo(app, '13800000005')
    await app.open('pages/process/index', { tab: '1' })
    await list.getByRole('button', { name: /种子投诉来电/ }).click()
    await expect(task.getByText('请<b>核实</b>')).toBeVisible()
  })
})

const letterTitle = '关于开展"春雷"行动&<b>的通知'
interface Approver {
  loginName: string
  /** The name of the approver who follows in this list, where this one has to choose among several. */
  next?: string
  /** What he fills in on the card beside his opinion, by the names of the fields. */
  typed?: Record<string, string>
}
const cards: { menu: string; typedAtStart: Record<string, string>; approvers: Approver[] }[] = [
  {
    menu: '发文审批',
    typedAtStart: { 文件标题: letterTitle, 发文字号: '青农〔2026〕12号' },
    approvers: [
      { loginName: '13800000002', next: '吴建田' },
      { loginName: '13800000003', next: '周晓禾' },
      { loginName: '13800000002' },
      { loginName: '13800000010' },
    ],
  },
  {
    menu: '收文阅批',
    typedAtStart: { 来文机关: '省农业农村厅', 文件标题: letterTitle },
    approvers: [
      { loginName: '13800000002', next: '吴建田' },
      { loginName: '13800000003' },
      { loginName: '13800000010', next: '周晓禾' },
      { loginName: '13800000002', typed: { 办理结果: '已转发各县区' } },
    ],
  },
]
for (const { menu, typedAtStart, approvers } of cards)
  test(`${menu}: a card goes through all hands and says what each of them wrote`, async ({ app, page }) => {
    test.slow()
    await app.as('13800000001')
    const processes = await app.open('pages/process/index', { tab: '4' })
    await processes.getByText(menu).click()
    const start = app.screen('pages/process/start')
    for (const [label, text] of Object.entries(typedAtStart)) await start.getByLabel(label).fill(text)
    const chooser = page.waitForEvent('filechooser')
    await start.getByText('上传附件').first().click()
    const file = { name: '附件,一 &#+.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4\n') }
    // While the file is on its way, the process can't begin, because it would begin without the file.
    const letFilePass = await holdRequests(page, /upload/i)
    await (await chooser).setFiles(file)
    await start.getByRole('button', { name: '启动' }).click()
    await expect(page.getByText('附件正在上传，请稍候')).toBeVisible()
    letFilePass()
    await expect(start.getByRole('button', { name: `移除${file.name}` })).toBeVisible()
    await start.getByRole('button', { name: '启动' }).click()
    await expect(page.getByText('启动成功')).toBeVisible()

    const task = app.screen('pages/process/detail')
    const people = app.screen('pages/process/approvePeople')
    for (const [index, { loginName, next, typed = {} }] of approvers.entries()) {
      await handTo(app, loginName)
      const list = await app.open('pages/process/index', { tab: '1' })
      await list.getByRole('button', { name: letterTitle }).click()
      await expect(task.getByText(file.name)).toBeVisible()
      for (const [label, text] of Object.entries(typed)) await task.getByLabel(label).fill(text)
      await task.getByLabel('审批信息').fill(`第${index + 1}人<b>的意见`)
      const isLast = index === approvers.length - 1
      // The answer to the last approval is lost, but the back end has stored it.
      if (isLast) await page.route(/\/audit$/, loseAnswer, eachTry)
      await task.getByRole('button', { name: isLast ? '办结' : '同意' }).click()
      if (next) {
        await people.getByRole('checkbox', { name: next }).click()
        await people.getByRole('button', { name: '确认' }).click()
      }
      if (isLast) {
        await expect(page.getByText('未收到服务器答复')).toBeVisible()
        await task.getByRole('button', { name: '办结' }).click()
      }
      await expect(page.getByText('提交成功')).toBeVisible()
    }

    await handTo(app, '13800000001')
    await app.open('pages/process/index', { tab: '3' })
    const row = processes.getByRole('button', { name: letterTitle })
    await expect(row).toContainText('审核通过')
    await row.click()
    const opinions = approvers.map((_, index) => `第${index + 1}人<b>的意见`)
    for (const text of [...opinions, ...Object.values(approvers.at(-1)!.typed ?? {})])
      await expect(task.getByText(text)).toHaveCount(1)
  })

test('an opinion outlives the back key, and a task that was withdrawn meanwhile is not approved', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const list = await app.open('pages/process/index', { tab: '1' })
  const task = app.screen('pages/process/detail')
  await list
    .getByRole('button', { name: /立案审批/ })
    .last()
    .click()
  await task.getByLabel('审批信息').pressSequentially('证据充分')
  await page.goBack()
  await list
    .getByRole('button', { name: /立案审批/ })
    .last()
    .click()
  // The officer opens the sheet in the evening, and decides the next morning.
  await page.clock.setFixedTime('2026-12-24T22:00:00+08:00')
  await page.getByRole('button', { name: '继续填写' }).click()
  await expect(task.getByLabel('审批信息')).toHaveValue('证据充分')

  // A stored opinion takes the place of his own only if he agrees.
  await app.call(processApi.tempSave, '13800000001', { content: '同意立案' })
  await task.getByRole('button', { name: '导入模板' }).click()
  await page.getByRole('dialog').getByRole('button', { name: '取消' }).click()
  await expect(task.getByLabel('审批信息')).toHaveValue('证据充分')

  // Another back end answers the name of the task's state, where the local one answers that the task waits.
  const state = { json: { code: 'S0000', data: '等待审核' } }
  await page.route(/getTaskNodeStatus/, (route) => route.fulfill(state), { times: 1 })
  await app.fault(processApi.audit, 500, { times: 1 })
  // The decision bears the date of the new day.
  await page.clock.setFixedTime('2026-12-25T08:00:00+08:00')
  const savedOpinion = page.waitForRequest(/opinionUpdate$/)
  await task.getByRole('button', { name: '同意' }).click()
  expect((await savedOpinion).postData()).toContain('2026年12月25日')
  const message = page.getByText('服务器异常')
  await expect(message).toBeVisible()
  // A touch goes through the message to what lies below it.
  const { x, y } = (await message.boundingBox())!
  const touchedText = await page.evaluate(([x, y]) => document.elementFromPoint(x, y)!.textContent, [x, y])
  expect(touchedText).not.toBe('服务器异常')
  await expect(task.getByLabel('审批信息')).toHaveValue('证据充分')

  // Whoever began the process withdraws it, and another task comes for the officer.
  await app.call(processApi.revokeProcIns, '13800000009', { id: '1' })
  const party = { enterpriseNature: 1, personName: '甲门市部', lawTypeCode: '2' }
  const { gpId } = (await app.call(gpBasicApi.gpProofSave, '13800000002', party)).data
  const sheet = new URLSearchParams({ code: 'gp_filing', gpId })
  await fetch(`${app.url}/stand-in/approvals`, { method: 'POST', body: sheet })
  await task.getByRole('button', { name: '同意' }).click()
  await expect(page.getByText('当前待办工作已撤回')).toBeVisible()
  // There were three tasks before, too: one has gone and one has come.
  await expect(list.getByText('待办工作（3）')).toBeVisible()

  // Another task is withdrawn while the list still shows it.
  await app.call(processApi.revokeProcIns, '13800000009', { id: '2' })
  await list.getByRole('button', { name: /范桑梓/ }).click()
  await expect(page.getByText('当前待办工作已撤回')).toBeVisible()
  await expect(list.getByText('待办工作（2）')).toBeVisible()
})

test('an officer who may see all processes of his unit filters them by the officer who began them', async ({
  app,
  page,
}) => {
  await app.as('13800000005')
  const query = await app.open('pages/workQuery/index')
  await expect(query.getByText('立案审批').first()).toBeVisible()
  await query.getByRole('button', { name: '筛选' }).tap()
  await page.getByLabel('发起人').tap()
  await page.keyboard.type('无此人')
  await page.getByRole('button', { name: '确认' }).tap()
  await expect(query.getByText('暂无数据')).toBeVisible()
  await query.getByRole('button', { name: '筛选' }).tap()
  await page.getByRole('button', { name: '重置' }).tap()
  await page.getByRole('button', { name: '确认' }).tap()
  await query.getByText('立案审批').first().tap()
  await expect(app.screen('pages/process/detail')).toBeVisible()
})

test('an officer who withdraws his process finds it marked in the list, and can’t withdraw it again', async ({
  app,
  page,
}) => {
  await app.as('13800000009')
  const ownProcesses = await app.open('pages/process/index', { tab: '3' })
  const row = ownProcesses.getByRole('button', { name: /立案审批/ }).filter({ hasText: '等待审核' })
  await row.first().tap()
  const task = app.screen('pages/process/detail')
  await task.getByRole('button', { name: '撤销' }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByText('撤销成功')).toBeVisible()
  await ownProcesses.getByRole('button', { name: /流程撤回/ }).tap()
  await expect(task.getByText('立案审批').first()).toBeVisible()
  await expect(task.getByRole('button', { name: '撤销' })).toHaveCount(0)
})

test('an approver lets a colleague sign beside him, and still has to approve when that is done', async ({
  app,
  page,
}) => {
  const task = app.screen('pages/process/detail')
  async function openTask(loginName: string) {
    await handTo(app, loginName)
    const list = await app.open('pages/process/index', { tab: '1' })
    await list
      .getByRole('button', { name: /立案审批/ })
      .first()
      .click()
  }
  await openTask('13800000001')
  await task.getByRole('button', { name: '加签' }).click()
  const people = app.screen('pages/process/countersignPeople')
  await people.getByRole('button', { name: '执法一大队' }).click()
  await people.getByRole('checkbox', { name: '周晓禾' }).click()
  await people.getByRole('button', { name: '确认' }).click()
  await expect(page.getByText('提交成功')).toBeVisible()

  await openTask('13800000002')
  await task.getByRole('button', { name: '同意' }).click()
  await expect(page.getByText('提交成功')).toBeVisible()

  await openTask('13800000001')
  await task.getByRole('tab', { name: '流程信息' }).click()
  await expect(task.getByText('审批人：周晓禾')).toBeVisible()
  // The clock says that the step still waits for somebody.
  await expect(task.locator('.van-icon-clock')).toBeVisible()
})

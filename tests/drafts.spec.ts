import { createCanvas } from '@napi-rs/canvas'
import type { Locator } from '@playwright/test'
import { documentApi } from '@/api/case/documentApi'
import { deliveryProofApi } from '@/api/case/delivery'
import { goodsListApi } from '@/api/case/goodsList'
import { commonApi } from '@/api/common'
import { filesApi } from '@/api/file'
import { helpFeedbackApi } from '@/api/helpFeedback'
import { DRAFT } from '@/api/notice'
import { orgPeopleApi } from '@/api/orgPeople'
import { expect, eachTry, loseAnswer, test } from './app'
import { retype } from './fingers'
import { photographSample } from './photograph'

const RESTORED = '已恢复上次未提交的内容'

test('what an officer has typed survives the back key, a reload and a lost login, and only he gets it back', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const form = await app.open('pages/helpFeedback/feedback')
  const text = form.getByLabel('问题描述')
  const tapAnswer = (name: string) => page.getByRole('button', { name, exact: true }).click()

  await test.step('the back key', async () => {
    await text.pressSequentially('照片传不上去')
    await form.getByRole('radio', { name: '功能故障' }).click()
    await page.goBack()
    await app.open('pages/helpFeedback/feedback')
    await expect(page.getByText(RESTORED)).toBeVisible()
    await tapAnswer('继续填写')
    await expect(form.getByRole('radio', { name: '功能故障' })).toBeChecked()
    await text.press('End')
    await text.pressSequentially('，已重试')
  })

  await test.step('a reload', async () => {
    await page.reload()
    await tapAnswer('继续填写')
    await expect(text).toHaveValue('照片传不上去，已重试')
  })

  await test.step('a lost login: another officer finds an empty form', async () => {
    await app.fault(helpFeedbackApi.submitFeedback, 401, { times: 1, text: '登录已失效' })
    await form.getByRole('button', { name: '提交反馈' }).click()
    await page.getByRole('button', { name: '确认' }).click()
    await expect(page.getByText('本机号码一键登录')).toBeVisible()
    await app.as('13800000002')
    await page.reload()
    await app.open('pages/helpFeedback/feedback')
    await expect(text).toHaveValue('')
  })

  await test.step('the first officer signs in again, and sends it', async () => {
    await app.as('13800000001')
    await page.reload()
    await tapAnswer('继续填写')
    await expect(text).toHaveValue('照片传不上去，已重试')
    await form.getByRole('button', { name: '提交反馈' }).click()
    await expect(page.getByText('提交成功')).toBeVisible()
    await page.reload()
    await expect(text).toHaveValue('')
  })

  await test.step('what he gives up stays away', async () => {
    await text.pressSequentially('误填')
    await page.reload()
    await tapAnswer('放弃')
    await expect(text).toHaveValue('')
    await page.reload()
    await expect(text).toHaveValue('')
    await expect(page.getByText(RESTORED)).toBeHidden()
  })
})

test('a draft brings back only what the officer typed; the other fields show what the server has by now', async ({
  app,
  page,
}) => {
  const notice = { type: '2', status: DRAFT, notifyRecordIds: '2' }
  await app.call(orgPeopleApi.save, '13800000001', { ...notice, title: '旧标题', content: '<p>旧内容</p>' })
  await app.as('13800000001')
  const list = await app.open('pages/notice/noticeList')
  const sheet = list.getByRole('dialog', { name: '修改' })
  const title = sheet.getByPlaceholder('请输入标题')
  const openNotice = async () => {
    await list.getByRole('tab', { name: '草稿' }).click()
    await list.getByRole('button', { name: '修改' }).first().click()
  }
  // Saving the notice answered no id, so it is read from the answer with which the page fills the form.
  const loaded = page.waitForResponse('**/notify/queryById*')
  await openNotice()
  const { data } = (await (await loaded).json()) as { data: { id: string } }

  await title.press('End')
  await title.pressSequentially('（修订）')
  await page.reload()
  await app.call(orgPeopleApi.save, '13800000001', { ...notice, id: data.id, content: '<p>新内容</p>' })
  await openNotice()
  await page.getByRole('button', { name: '继续填写' }).click()
  await expect(title).toHaveValue('旧标题（修订）')
  await expect(sheet.getByRole('textbox', { name: '正文' })).toHaveText('新内容')
})

test('a draft keeps the rows that the officer added to a list, beside those that a colleague has added since', async ({
  app,
  page,
}) => {
  const [store, yard] = ['东仓库', '院子'].map((name) => ({ name, spec: '东街3号', unit: '间', number: '1' }))
  const gpGoodsLawUserList = ['1', '2'].map((userId) => ({ userId, userName: '', lawNumber: '' }))
  const [PLACES, THINGS] = [1, 3]
  const list = { gpId: '1', type: PLACES, num: '1', gpGoodsLawUserList }
  const save = (gpGoodsDetailList: (typeof store)[], more = {}) =>
    app.call(goodsListApi.save, '13800000002', { ...list, ...more, gpGoodsDetailList })
  const form = app.screen('pages/invesEvidence/goodsList/edit')
  const row = app.screen('pages/invesEvidence/goodsList/addManual')

  await test.step('the officer and a colleague add a row each', async () => {
    const { id } = (await save([store])).data
    await app.as('13800000001')
    await app.open('pages/invesEvidence/goodsList/edit', { id })
    await form.getByRole('button', { name: '手动添加' }).tap()
    // All fields of the officer's own row get a "7", its name too.
    for (const label of ['名称/场所', '规格（型号）/场所地址', '单位', '数量'])
      await row.getByLabel(label).fill('7')
    await row.getByRole('button', { name: '确认' }).tap()
    await save([store, yard], { id })
    await page.reload()
    await page.getByRole('button', { name: '继续填写' }).tap()
    for (const one of ['1.东仓库', '2.7', '3.院子']) await expect(form.getByText(one)).toBeVisible()
  })

  await test.step('a row that isn’t in the list yet has a draft of its own', async () => {
    // Things have another page for their rows than places.
    const { id: listOfThings } = (await save([yard], { type: THINGS, num: '2' })).data
    await app.open('pages/invesEvidence/goodsList/edit', { id: listOfThings })
    const plough = app.screen('pages/comPages/checkPro/entryPro').getByLabel('物品名称')
    await form.getByRole('button', { name: '手动添加' }).tap()
    await plough.pressSequentially('犁')
    await page.reload()
    await form.getByRole('button', { name: '手动添加' }).tap()
    await page.getByRole('button', { name: '继续填写' }).tap()
    await expect(plough).toHaveValue('犁')
  })

  await test.step('two places of one name have a draft each', async () => {
    const { id } = (await save([store, { ...store, spec: '西街1号' }], { num: '3' })).data
    await app.open('pages/invesEvidence/goodsList/edit', { id })
    const remark = row.getByLabel('备注')
    await form.getByText('1.东仓库').tap()
    await remark.pressSequentially('已上锁')
    await page.goBack()
    await form.getByText('2.东仓库').tap()
    await expect(remark).toHaveValue('')
    await page.goBack()
    await form.getByText('1.东仓库').tap()
    await page.getByRole('button', { name: '继续填写' }).tap()
    await expect(remark).toHaveValue('已上锁')
  })
})

test('a draft keeps what the officer entered under tabs that he has left', async ({ app, page }) => {
  await app.as('13800000001')
  const hub = await app.open('pages/invesEvidence/add', { id: '1' })
  const answer = (name: string) => page.getByRole('button', { name, exact: true }).tap()

  await test.step('the rows of a list of places', async () => {
    await hub.getByText('制作场所/设施/财物清单').tap()
    await answer('新增')
    const list = app.screen('pages/invesEvidence/goodsList/edit')
    const [places, things] = ['场所清单', '财物清单'].map((name) => list.getByRole('tab', { name }))
    // Who only looks at another tab leaves no draft.
    await places.tap()
    await things.tap()
    await page.reload()
    await places.tap()
    await list.getByRole('button', { name: '手动添加' }).tap()
    const row = app.screen('pages/invesEvidence/goodsList/addManual')
    for (const label of ['名称/场所', '规格（型号）/场所地址', '单位', '数量'])
      await row.getByLabel(label).fill('7')
    await row.getByRole('button', { name: '确认' }).tap()
    await things.tap()
    // A new list of things begins with the products of the case.
    await expect(list.getByText('禾丰玉100')).toBeVisible()
    await page.reload()
    await answer('继续填写')
    await places.tap()
    await expect(list.getByText('1.7')).toBeVisible()
  })

  await test.step('the opinion about photos', async () => {
    await app.open('pages/invesEvidence/add', { id: '1' })
    await hub.getByText('上传证据提取单').tap()
    await app
      .screen('pages/invesEvidence/imgEvid/list')
      .getByRole('button', { name: /^添加\s*证据$/ })
      .tap()
    const item = app.screen('pages/invesEvidence/imgEvid/evidForm')
    const photos = item.getByRole('tab', { name: '照片类型' })
    await photos.tap()
    await item.getByRole('radio', { name: '其他' }).tap()
    await item.getByPlaceholder('请输入证据核对意见').fill('与现场一致')
    await item.getByRole('tab', { name: '影印类型' }).tap()
    await page.reload()
    await answer('继续填写')
    await photos.tap()
    await expect(item.getByPlaceholder('请输入证据核对意见')).toHaveValue('与现场一致')
  })
})

test('an officer sees what a colleague wrote into the document before he replaces it, after a restart too', async ({
  app,
  page,
}) => {
  const { id } = (await app.call(deliveryProofApi.save, '13800000002', { gpId: '1', remark: '一式两份' }))
    .data
  await app.as('13800000001')
  const form = await app.open('pages/invesEvidence/deliveryProof/addEdit', { id })
  const [remark, receiver] = [form.getByLabel('备注'), form.getByLabel('受送达人')]
  const save = () => form.getByRole('button', { name: '保存' }).tap()
  await remark.press('End')
  await remark.pressSequentially('，已当面说明')
  await receiver.pressSequentially('罗满仓')
  const theirs = { remark: '一式三份', receiveName: '罗小仓', deliveryAddress: '东街3号' }
  await app.call(deliveryProofApi.save, '13800000002', { id, ...theirs })
  await save()
  await expect(page.getByText('他人已修改此内容，请核对后再保存')).toBeVisible()
  // A field with several lines keeps both texts.
  await expect(remark).toHaveValue('一式三份\n一式两份，已当面说明')
  await expect(form.getByLabel('送达地点')).toHaveValue('东街3号')

  const question = page.getByRole('dialog', { name: '保存后，同事填写的以下内容将被替换' })
  await save()
  await expect(question.getByText('受送达人：罗小仓')).toBeVisible()
  await question.getByRole('button', { name: '取消' }).tap()
  await page.reload()
  await page.getByRole('button', { name: '继续填写' }).tap()
  await save()
  await question.getByRole('button', { name: '继续保存' }).tap()
  await expect(page.getByText('保存成功')).toBeVisible()
  const stored = (await app.call(deliveryProofApi.detail, '13800000002', { id, gpId: '1' })).data
  expect(stored).toMatchObject({ ...theirs, receiveName: '罗满仓', remark: '一式三份\n一式两份，已当面说明' })
})

test('who goes on with a document on a later day is told that its time and place are still the old ones', async ({
  app,
  page,
}) => {
  await page.clock.setFixedTime('2026-12-22T17:00:00+08:00')
  await app.as('13800000001')
  await app.platform({ location: { latitude: 29.1, longitude: 113.2 } })
  /** Opens the form of a new document by two taps: on its row in the case, and on the button that adds one. */
  async function openForm(row: string, button: string | RegExp) {
    const hub = await app.open('pages/invesEvidence/add', { id: '1' })
    await hub.getByText(row).tap()
    await page.getByRole('button', { name: button }).first().tap()
  }
  const openRecord = () => openForm('制作现场检查（勘验）笔录', '新增现场检查笔录')
  const openPhotos = () => openForm('制作现场检查（勘验）影像证据', '新增现场检查影像证据')
  const openNotice = () => openForm('制作证据先行登记保存通知书', '新增')
  const record = app.screen('pages/invesEvidence/checkRecord/infoRecord')
  const photos = app.screen('pages/invesEvidence/photoEvidence/evidence')
  const place = photos.getByLabel('拍摄地点')
  const warning = page.getByText('时间和地点仍是上次填写时的，请核对')
  const endApp = () => page.goto('about:blank')
  /** Goes on at that time. The phone has lain with the form open until then. */
  async function wakeAt(time: string) {
    await page.clock.setFixedTime(time)
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  }

  await test.step('begins a notice', async () => {
    await openNotice()
    await page.getByLabel('联系人').pressSequentially('甲')
  })

  let secondPlace = ''
  await test.step('begins a sheet of photos, and goes on with it the next day, somewhere else', async () => {
    await openPhotos()
    await expect(place).toHaveValue(/^禾川省.+号$/)
    const firstPlace = await place.inputValue()
    await photos.getByLabel('证明内容').pressSequentially('经营场所')
    await app.platform({ location: { latitude: 32.4, longitude: 105.8 } })
    await wakeAt('2026-12-23T18:30:00+08:00')
    // The sheet holds no photo yet, so it takes over the new time and place.
    await expect(photos.getByLabel('拍摄时间')).toHaveValue(/^2026-12-23T18:30/)
    await expect(place).toHaveValue(/^禾川省.+号$/)
    secondPlace = await place.inputValue()
    expect(secondPlace).not.toBe(firstPlace)
  })

  await test.step('begins a record the day after, back at the first place, and takes the first photo', async () => {
    await page.clock.setFixedTime('2026-12-24T10:00:07+08:00')
    await app.platform({ location: { latitude: 29.1, longitude: 113.2 } })
    await endApp()
    await openRecord()
    await record.getByLabel('当事人').pressSequentially('甲')
    await openPhotos()
    await page.getByRole('button', { name: '继续填写' }).tap()
    await expect(photos.getByLabel('证明内容')).toHaveValue('经营场所')
    await expect(place).toHaveValue(/.+/)
    await expect(place).not.toHaveValue(secondPlace)
    // The upload fails, so the photo waits on the phone.
    await app.fault(filesApi.upload, 503, { times: 1 })
    await photos.getByRole('button', { name: '添加照片' }).tap()
    const chooser = page.waitForEvent('filechooser')
    await page.getByRole('button', { name: '拍摄', exact: true }).tap()
    const scene = createCanvas(60, 40).toBuffer('image/png')
    await (await chooser).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer: scene })
    await expect(photos.getByText('待上传')).toBeVisible()
  })

  await test.step('goes on with the photo sheet on the next days', async () => {
    await wakeAt('2026-12-25T16:30:00+08:00')
    await expect(warning).toBeVisible()
    // The message disappears only once the clock has moved on.
    await page.clock.setFixedTime('2026-12-25T16:31:00+08:00')
    await expect(warning).toBeHidden()
    await wakeAt('2026-12-26T08:00:00+08:00')
    await expect(warning).toBeVisible()
    await endApp()
    await openPhotos()
    await page.getByRole('button', { name: '继续填写' }).tap()
    await expect(photos.getByLabel('拍摄时间')).toHaveValue('2026-12-24T10:00:07')
  })

  await test.step('goes on with the record and the notice', async () => {
    await openRecord()
    await page.getByRole('button', { name: '继续填写' }).tap()
    await expect(warning).toBeVisible()
    await expect(record.getByLabel('检查时间')).toHaveValue('2026-12-24T10:00')
    await endApp()
    await openNotice()
    await page.getByRole('button', { name: '继续填写' }).tap()
    await expect(warning).toBeVisible()
  })

  await test.step('photographs an identity card, looks at another tab, and goes on the next day', async () => {
    const item = app.screen('pages/invesEvidence/imgEvid/evidForm')
    const openItem = () => openForm('上传证据提取单', /^添加\s*证据$/)
    await endApp()
    await openItem()
    // The upload fails, so the photo waits on the phone.
    await app.fault(filesApi.upload, 503, { times: 1 })
    await photographSample(app, item.getByRole('button', { name: '添加照片' }).first(), '1')
    // The officer confirms how the photo is cut to the card.
    await page.getByRole('button', { name: '确定' }).tap()
    await expect(item.getByText('待上传')).toBeVisible()
    await item.getByRole('tab', { name: '照片类型' }).tap()
    await endApp()
    await page.clock.setFixedTime('2026-12-27T09:00:00+08:00')
    await openItem()
    await page.getByRole('button', { name: '继续填写' }).tap()
    await expect(warning).toBeVisible()
    await expect(item.getByLabel('取证时间')).toHaveValue('2026-12-26T08:00')
  })
})

test('a phone call keeps its day if the officer goes on with the card the next day', async ({
  app,
  page,
}) => {
  await page.clock.setFixedTime('2026-12-24T17:50:00+08:00')
  await app.as('13800000001')
  const menu = await app.open('pages/process/index', { tab: '4' })
  const card = app.screen('pages/process/start')
  await menu.getByText('来电处理').tap()
  await card.getByLabel('电话信息').pressSequentially('群众反映种子发芽率低')
  await page.goBack()
  await page.clock.setFixedTime('2026-12-25T08:30:00+08:00')
  await menu.getByText('来电处理').tap()
  await page.getByRole('button', { name: '继续填写' }).tap()
  await expect(card.getByLabel('来电时间')).toHaveValue('2026-12-24')
})

test('a process isn’t named after a card that the officer has thrown away', async ({ app, page }) => {
  await app.as('13800000001')
  const menu = await app.open('pages/process/index', { tab: '4' })
  const card = app.screen('pages/process/start')
  await menu.getByText('发文审批').tap()
  const title = card.getByLabel('流程标题')
  await expect(title).toHaveValue(/发起了/)
  await card.getByLabel('文件标题').fill('春季检查通知')
  await expect(title).toHaveValue('春季检查通知')
  await title.fill('检查通知')
  await page.goBack()
  await menu.getByText('发文审批').tap()
  await page.getByRole('button', { name: '放弃' }).tap()
  await expect(title).toHaveValue(/发起了/)
})

test('what was begun in one case stays out of another that has the same number', async ({ app, page }) => {
  await app.as('13800000001')
  const form = app.screen('pages/invesEvidence/checkRecord/infoRecord')
  async function begin(hub: Promise<Locator>) {
    await (await hub).getByText('制作现场检查（勘验）笔录').click()
    await page.getByRole('button', { name: '新增现场检查笔录' }).click()
  }
  await begin(app.open('pages/invesEvidence/add', { id: '1' }))
  await form.getByLabel('当事人').fill('甲门市部')
  await page.goBack()
  await begin(app.open('pages/summaryProcedure/fileItem', { id: '1' }))
  // The new record names the party of its own case.
  await expect(form.getByLabel('当事人')).toHaveValue(/.+/)
  await expect(form.getByLabel('当事人')).not.toHaveValue('甲门市部')
  await expect(page.getByText(RESTORED)).toBeHidden()
  await begin(app.open('pages/invesEvidence/add', { id: '1' }))
  await page.getByRole('button', { name: '继续填写' }).click()
  await expect(form.getByLabel('当事人')).toHaveValue('甲门市部')
})

test('a document whose answer was lost is made once, also when the app was ended before the next try', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const stored = async () =>
    (await app.call(documentApi('siteRecord').list, '13800000001', { gpId: '1' })).data ?? []
  const countBefore = (await stored()).length
  const hub = await app.open('pages/invesEvidence/add', { id: '1' })
  await hub.getByText('制作现场检查（勘验）笔录').click()
  await page.getByRole('button', { name: '新增现场检查笔录' }).click()
  const form = app.screen('pages/invesEvidence/checkRecord/infoRecord')
  await form.getByLabel('当事人').pressSequentially('甲')
  await page.route(/save$/, loseAnswer, eachTry)
  await form.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('未收到服务器答复')).toBeVisible()
  await page.reload()
  await page.getByRole('button', { name: '继续填写' }).click()
  await form.getByLabel('当事人').pressSequentially('乙')
  await form.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('保存成功')).toBeVisible()
  expect(await stored()).toHaveLength(countBefore + 1)

  // The unit's next documents begin with the name that the officer types here, even if the answer to its first save is
  // lost.
  await retype(form.getByLabel('农业行政处罚机关全称'), '东篱区农业农村局')
  await page.route(/save$/, loseAnswer, eachTry)
  await form.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('未收到服务器答复').last()).toBeVisible()
  await form.getByRole('button', { name: '保存' }).click()
  const nameOfUnit = async () =>
    (await app.call(commonApi.getParam, '13800000001', { paramCode: 'office_name' })).data
  await expect.poll(nameOfUnit).toBe('东篱区农业农村局')
})

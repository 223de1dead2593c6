import { addressBookApi } from '@/api/addressBook'
import { DRAFT } from '@/api/notice'
import { orgPeopleApi } from '@/api/orgPeople'
import { expect, test } from './app'
import { pixel } from './photograph'

test('a colleague is found by letter, department and name, and rung', async ({ app, page }) => {
  // The phone notes here which numbers it was asked to dial.
  await app.platform({ dialled: [] })
  await app.as('13800000001')
  const book = await app.open('pages/book/index')
  await book.getByRole('button', { name: 'Z', exact: true }).click()
  await expect(book.getByRole('heading', { name: 'Z' })).toBeInViewport()

  await book.getByRole('button', { name: /周晓禾/ }).click()
  const numbers = app.screen('components/coverTabbar/index')
  await numbers.getByRole('button', { name: /手机号码/ }).click()
  await expect(numbers).toHaveCount(0)
  expect(await page.evaluate(() => (globalThis as { phoneAnswers?: object }).phoneAnswers)).toMatchObject({
    dialled: ['13800000002'],
  })

  await book.getByRole('button', { name: /部门/ }).first().click()
  const offices = app.screen('pages/book/bookDepart')
  await offices.getByRole('button', { name: /执法二大队/ }).click()
  await offices.getByRole('button', { name: /吴建田/ }).click()
  await expect(numbers).toContainText('手机号码')
  await page.goBack()
  await expect(numbers).toHaveCount(0)
  await page.goBack()

  await book.getByRole('button', { name: '搜索' }).click()
  const search = app.screen('pages/book/bookSearch')
  await app.fault(addressBookApi.phoneListBySearch, 500, { times: 1 })
  await search.getByPlaceholder('姓名').fill('朱')
  await search.getByRole('button', { name: '搜索', exact: true }).click()
  await expect(page.getByText('服务器异常')).toBeVisible()
  await search.getByRole('button', { name: '搜索', exact: true }).click()
  await expect(search.getByRole('button', { name: /朱稻花/ })).toContainText('职务：支队长')
  await search.getByRole('button', { name: '清空' }).click()
  await expect(search.getByText('搜索历史')).toBeVisible()
})

test('an officer writes to colleagues, who read it', async ({ app, page }) => {
  await app.as('13800000001')
  const ownNotices = await app.open('pages/notice/noticeList')

  const sheet = ownNotices.getByRole('dialog', { name: '新增' })
  await test.step('begins a notice', async () => {
    await ownNotices.getByRole('button', { name: '新增' }).click()
    // A notice that was cancelled isn't offered as a draft.
    await sheet.getByPlaceholder('请输入标题').pressSequentially('停水')
    await sheet.getByRole('button', { name: '取消' }).click()
    await ownNotices.getByRole('button', { name: '新增' }).click()
    await expect(sheet.getByPlaceholder('请输入标题')).toHaveValue('')
    await sheet.getByRole('button', { name: '发布' }).click()
    await expect(page.getByText('请选择类型')).toBeVisible()
    await sheet.getByText('类型：').click()
    await app.screen('pages/notice/chooseType').getByRole('radio', { name: '工作通知' }).click()
  })

  await test.step('chooses colleagues by department, group and name', async () => {
    await sheet.getByText('收件人：').click()
    const picker = app.screen('pages/comPages/choosePeople')
    await picker.getByRole('button', { name: '确认' }).click()
    await expect(page.getByText('请选择收件人').last()).toBeVisible()
    await picker.getByRole('checkbox', { name: '选择执法二大队' }).click()
    await picker.getByRole('button', { name: '综合科' }).last().click()
    await picker.getByRole('checkbox', { name: '杨麦生' }).click()
    await picker.getByRole('button', { name: '自定义分组' }).click()
    const groups = app.screen('pages/comPages/customGrouping')
    await groups.getByRole('button', { name: '种子市场联合检查组' }).last().click()
    // He was chosen with 执法二大队, of which he is the only active officer.
    await expect(groups.getByRole('checkbox', { name: '吴建田' })).toBeChecked()
    await groups.getByRole('checkbox', { name: '吴建田' }).click()
    await page.goBack()
    await expect(groups.getByRole('checkbox', { name: '选择种子市场联合检查组' })).not.toBeChecked()
    await groups.getByRole('button', { name: '搜索' }).click()
    const search = app.screen('pages/comPages/peopleSearch')
    await search.getByPlaceholder('姓名').fill('周')
    await search.getByRole('checkbox', { name: '周晓禾' }).click()
    await search.getByRole('button', { name: '确认' }).click()
    await groups.getByRole('button', { name: '确认' }).click()
    await picker.getByRole('button', { name: '确认' }).click()
    await expect(sheet.getByLabel('收件人：')).toHaveValue('杨麦生,周晓禾')
  })

  await test.step('writes the text, with a picture', async () => {
    await sheet.getByPlaceholder('请输入标题').fill('农药经营台账检查')
    const body = sheet.getByRole('textbox', { name: '正文' })
    await body.click()
    await sheet.getByRole('button', { name: '加粗' }).click()
    await page.keyboard.type('周三')
    await sheet.getByRole('button', { name: '加粗' }).click()
    await page.keyboard.type('前完成')
    const chooser = page.waitForEvent('filechooser')
    await sheet.getByRole('button', { name: '插入图片' }).click()
    await (await chooser).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer: pixel })
    await expect(body.getByRole('img')).toBeVisible()
  })

  await test.step('keeps the notice as a draft, once', async () => {
    await app.fault(orgPeopleApi.save, 500, { times: 1 })
    await sheet.getByRole('button', { name: '存为草稿' }).click()
    await expect(page.getByText('服务器异常')).toBeVisible()
    // Other back ends also answer `data` here, which isn't a text to show to the officer.
    await page.route(`**${orgPeopleApi.save.path}`, async (route) => {
      const response = await route.fetch()
      await route.fulfill({ response, json: { ...((await response.json()) as object), data: true } })
    })
    const keepAsDraft = sheet.getByRole('button', { name: '存为草稿', includeHidden: true })
    const saved = page.waitForResponse(`**${orgPeopleApi.save.path}`)
    await keepAsDraft.click()
    await saved
    await expect(ownNotices.getByRole('heading', { name: '农药经营台账检查' })).toBeVisible()
    // A second tap meets the button while the sheet slides away, unless the button is gone already.
    await keepAsDraft.dispatchEvent('click', {}, { timeout: 500 }).catch(() => undefined)
    await expect(sheet).toBeHidden()
    await expect(ownNotices.getByRole('heading', { name: '农药经营台账检查' })).toHaveCount(1)
  })

  await test.step('publishes the draft', async () => {
    await ownNotices.getByRole('button', { name: '修改' }).first().click()
    const draftSheet = ownNotices.getByRole('dialog', { name: '修改' })
    await expect(draftSheet.getByRole('textbox', { name: '正文' })).toContainText('周三前完成')
    await draftSheet.getByRole('button', { name: '发布' }).click()
    await expect(ownNotices.getByRole('heading', { name: '农药经营台账检查' })).toBeVisible()
  })

  await app.as('13800000002')
  const bench = await app.open('pages/index/index')
  // The app is running already, and takes the colleague's login only when it starts again.
  await page.reload()

  await test.step('a colleague reads the notice', async () => {
    const tile = bench.getByRole('button', { name: /通知公告/ })
    // The tile counts unread notices. Three were there before.
    await expect(tile).toContainText('4')
    await tile.click()
    const received = app.screen('pages/notice/myNoticeList')
    const row = received.getByRole('article').filter({ hasText: '农药经营台账检查' })
    await expect(row).toContainText('未读')
    await row.click()
    const detail = app.screen('pages/notice/myNoticeDetail')
    await expect(detail.locator('b')).toHaveText('周三')
    await expect(detail.getByRole('img', { name: '图片' })).toHaveAttribute('src', /^blob:/)
    await page.goBack()
    await expect(row).toContainText('已读')
    await page.goBack()
    await expect(tile).toContainText('3')
  })
})

test('an officer finds drafts among many, publishes one and deletes another', async ({ app, page }) => {
  const WORK_NOTICE = '2'
  const COLLEAGUE_ID = '2'
  for (let i = 1; i <= 12; i++)
    await app.call(orgPeopleApi.save, '13800000001', {
      title: `巡查安排${i}`,
      content: '',
      type: WORK_NOTICE,
      status: DRAFT,
      notifyRecordIds: COLLEAGUE_ID,
    })
  await page.clock.install()
  await app.as('13800000001')
  const list = await app.open('pages/notice/noticeList')
  await list.getByRole('tab', { name: '草稿' }).click()
  // One draft was there before.
  await expect(list.getByRole('article')).toHaveCount(13)
  await list.getByRole('button', { name: '搜索' }).click()

  const search = app.screen('pages/notice/noticeListSearch')
  await search.getByPlaceholder('标题').fill('巡查')
  await search.getByRole('button', { name: '搜索', exact: true }).click()
  // The search shows the first three matches. “更多草稿” leads to all.
  await expect(search.getByRole('article')).toHaveCount(3)
  await search.getByRole('button', { name: '发布' }).first().click()
  // The matches that are published have a group of their own.
  await expect(search.getByRole('heading', { name: '发布' })).toBeVisible()
  // For 1.5 seconds after a search no suggestions are shown.
  await page.clock.runFor(1500)
  // The officer types another name without searching for it: the next page still shows the matches of the search.
  await search.getByPlaceholder('标题').fill('巡查安排8')
  const suggestions = search.locator('.think')
  await expect(suggestions).toBeVisible()
  // With suggestions open, the back key closes only them.
  await page.goBack()
  await search.getByText('更多草稿').click()

  const allMatches = app.screen('pages/notice/searchMore')
  await expect(allMatches.getByPlaceholder('标题')).toHaveValue('巡查')
  // The button lies hidden behind the row. The journey doesn't swipe here, but taps the button itself.
  const deletedDraft = allMatches.getByRole('article').filter({ hasText: '巡查安排7' })
  await deletedDraft.evaluate((row) => {
    const deleteButton = row
      .closest('.van-swipe-cell')!
      .querySelector<HTMLElement>('.van-swipe-cell__right button')!
    deleteButton.click()
  })
  await page.getByRole('button', { name: '确定' }).click()
  await expect(deletedDraft).toHaveCount(0)
  await page.goBack()
  await expect(allMatches).toHaveCount(0)
  await page.goBack()
  await expect(list.getByText('巡查安排8')).toBeVisible()
  await expect(list.getByText('巡查安排7')).toHaveCount(0)
})

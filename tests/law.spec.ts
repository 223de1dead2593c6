import type { Route } from '@playwright/test'
import { collectApi } from '@/api/collect'
import { lawRegulationsApi } from '@/api/law'
import { userApi } from '@/api/user'
import { expect, test } from './app'
import { drag } from './fingers'

test('an unlawful act opens the law at the cited article; there a keyword is found, and the chosen text size stays', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const acts = await app.open('pages/unlawfulAct/index')
  await acts.getByRole('button', { name: '筛选' }).click()
  await acts.getByRole('button', { name: '农药' }).click()
  await acts.getByRole('button', { name: '确认' }).click()
  await expect(acts.getByText('未取得农药经营许可证经营农药')).toBeVisible()
  await expect(acts.locator('.paged-row', { hasText: '种子' })).toHaveCount(0)
  await acts.getByText('不履行农药包装废弃物回收义务').click()

  const act = app.screen('pages/unlawfulAct/detail')
  await act.getByRole('tab', { name: '法律法规' }).click()
  await act.getByRole('button', { name: /农药管理条例》第十一条第（二）项/ }).click()

  const reader = app.screen('pages/law/detail')
  const shownArticle = reader.locator('[aria-current=true]')
  await expect(shownArticle).toContainText('（二）农药经营者应当在经营场所设置回收装置')
  const distanceFromTop = async () => (await shownArticle.boundingBox())!.y
  await expect.poll(distanceFromTop).toBeLessThan(200)
  // The slider has five sizes, from 0 to 4.
  const slider = reader.getByRole('slider')
  const text = reader.locator('article')
  await slider.fill('3')
  await expect(text).toHaveCSS('font-size', '18px')
  expect(await distanceFromTop()).toBeLessThan(200)

  await reader.getByRole('textbox').fill('许可证')
  await reader.getByRole('button', { name: '搜索' }).click()
  await expect(reader.getByRole('status')).toHaveText(/^一共检索 1\/\d+$/)
  await expect(shownArticle.locator('mark').first()).toBeInViewport()
  const firstMatch = await shownArticle.textContent()
  await reader.getByRole('button', { name: '下一条/款' }).click()
  await expect(shownArticle).not.toHaveText(firstMatch!)
  await expect(shownArticle.locator('mark').first()).toBeInViewport()

  await slider.fill('4')
  await expect(text).toHaveCSS('font-size', '19px')
  await page.reload()
  await expect(text).toHaveCSS('font-size', '19px')
  // A size that couldn't be stored isn't shown either.
  await app.fault(userApi.setFontSize, 500)
  await slider.fill('0')
  await expect(page.getByText('设置字号失败')).toBeVisible()
  await expect(text).toHaveCSS('font-size', '19px')
})

test('laws are searched under filters, page by page, and a failed search can be repeated', async ({
  app,
}) => {
  await app.as('13800000001')
  const laws = await app.open('pages/law/index')
  const rows = laws.locator('.paged-row')
  await app.fault(lawRegulationsApi.selectByCondition, 500, { times: 1 })
  await laws.getByRole('button', { name: '搜索', exact: true }).click()
  await laws.getByRole('button', { name: '加载失败，点击重试' }).click()
  await expect(rows.first()).toBeVisible()
  await rows.last().scrollIntoViewIfNeeded()
  await expect.poll(() => rows.count()).toBeGreaterThan(10)

  // The filters apply to the text that the officer has just typed, though he hasn't searched for it yet.
  await laws.getByPlaceholder('法律法规').fill('条例')
  await laws.getByRole('button', { name: '筛选' }).click()
  await laws.getByRole('group', { name: '时效性' }).getByRole('button', { name: '失效', exact: true }).click()
  await laws.getByRole('group', { name: '执法类别' }).getByRole('button', { name: '种子' }).click()
  await laws.getByRole('button', { name: '确认' }).click()
  await expect(rows).toHaveText([/^禾川省种子管理条例（2010年）失效/])
  await expect(laws.getByPlaceholder('法律法规')).toHaveValue('条例')
})

test('headlines stand under their days, an article can be read whole, and a favourite that is marked on two phones counts once', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const list = await app.open('pages/lawHeadlines/index')
  await expect(async () => {
    await list.locator('.paged-row').last().scrollIntoViewIfNeeded()
    await expect(list.getByText('没有更多了')).toBeVisible({ timeout: 500 })
  }).toPass()
  const dates = await list.getByRole('heading', { level: 2 }).allTextContents()
  expect(dates.length).toBeGreaterThan(5)
  // Each day has one heading, the newest day the first one.
  expect(dates).toEqual([...new Set(dates)].sort().reverse())

  // An article with a picture, a line that is wider than the screen, and a link to its end.
  const top = `<img src="/file-server/upload/a.png"><pre>${'宽'.repeat(60)}</pre><a href="#end">附件</a>`
  const article = { workDynamicContent: `${top}${'<br>'.repeat(99)}<p id="end">附件清单</p>` }
  await page.route(
    /workDynamic\/detail/,
    async (route) => {
      const reply = (await (await route.fetch()).json()) as { data: object }
      await route.fulfill({ json: { ...reply, data: { ...reply.data, ...article } } })
    },
    { times: 1 },
  )
  const picture = page.waitForRequest(`${app.url}/api/file-server/upload/a.png`)
  await list.getByRole('button', { name: '农资打假进乡镇' }).click()
  await picture
  const detail = app.screen('pages/lawHeadlines/details')
  // The wide line can be pushed aside to read its end.
  const lineBefore = (await detail.locator('pre').boundingBox())!
  await drag(page, { x: 300, y: lineBefore.y + 10 }, { x: -200, y: 0 })
  await expect
    .poll(async () => (await detail.locator('pre').boundingBox())!.x)
    .toBeLessThan(lineBefore.x - 100)
  await detail.getByRole('link', { name: '附件' }).click()
  await expect(detail.getByText('附件清单')).toBeInViewport()

  const star = detail.getByRole('button', { name: '收藏' })
  await expect(star).toHaveText('收藏')
  // The officer marks the same article on another phone meanwhile.
  const articleId = '2'
  await app.call(collectApi.save, '13800000001', { collectType: 'workDynamic', infoId: articleId })
  await star.click()
  await expect(page.getByText('您已收藏')).toBeVisible()
  await page.reload()
  await expect(star).toHaveText(/1\s*已收藏/)
  await star.click()
  await expect(page.getByText('取消收藏成功')).toBeVisible()
  await expect(star).toHaveText('收藏')
})

test('a headline that is no favourite any more vanishes from the pages below, and the next one moves up', async ({
  app,
  page,
}) => {
  const officer = '13800000001'
  await app.as(officer)
  for (let i = 1; i <= 10; i++)
    await app.call(collectApi.save, officer, { collectType: 'workDynamic', infoId: String(i) })
  const list = await app.open('pages/my/collect/index')
  const rows = list.locator('.paged-row')
  await expect(rows).toHaveCount(10)

  await list.getByRole('button', { name: '搜索' }).click()
  const search = app.screen('pages/my/collect/search')
  await search.getByRole('textbox').fill('农')
  await search.getByRole('button', { name: '搜索', exact: true }).click()
  await search.getByText('更多', { exact: true }).click()
  const matches = app.screen('pages/my/collect/searchList')
  await expect(matches.locator('.paged-row')).toHaveCount(4)

  await matches.getByText('农资打假进乡镇').click()
  await app.screen('pages/lawHeadlines/details').getByRole('button', { name: '已收藏' }).click()
  await expect(page.getByText('取消收藏成功')).toBeVisible()
  await page.goBack()
  await expect(matches.locator('.paged-row')).toHaveCount(3)
  await expect(matches.getByText('农资打假进乡镇')).toHaveCount(0)
  // Without a word to search for, the page lists all favourites.
  await matches.getByRole('textbox').fill('')
  await expect(matches.locator('.paged-row')).toHaveCount(9)
  await page.goBack()
  // The search shows three of its matches. The fourth one has moved up.
  await expect(search.locator('.paged-row')).toHaveCount(3)
  await page.goBack()
  await expect(rows).toHaveCount(9)
})

test('a lesson is found and read; a video or a recording can be played again after a failure', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const list = await app.open('pages/lawSchoolroom/index')
  await list.getByRole('button', { name: '搜索' }).click()
  const search = app.screen('pages/lawSchoolroom/search')
  await search.getByRole('textbox').fill('笔录')
  await search.getByRole('button', { name: '搜索', exact: true }).click()
  await search.locator('.paged-row').getByText('现场检查笔录制作要点').click()
  const lesson = app.screen('pages/lawSchoolroom/detail')
  await expect(lesson.getByRole('img', { name: '第1页' })).toBeVisible()
  await expect(lesson).toContainText('执法类别：综合')
  await page.goBack()
  await expect(lesson).toHaveCount(0)
  await page.goBack()

  const loseMedia = (route: Route) =>
    route.request().resourceType() === 'media' ? route.abort() : route.continue()
  for (const [title, player] of [
    ['执法记录仪使用演示', 'video'],
    ['当场处罚告知用语示范录音', 'audio'],
  ]) {
    await page.route('**/*', loseMedia)
    await list.getByText(title).click()
    await expect(lesson.getByText('文件无法播放')).toBeVisible()
    await page.unroute('**/*', loseMedia)
    await lesson.getByRole('button', { name: '重试' }).click()
    const media = lesson.locator(player)
    await expect.poll(() => media.evaluate((one: HTMLMediaElement) => one.duration)).toBeGreaterThan(0.2)
    await page.goBack()
  }
})

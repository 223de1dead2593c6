import { addressBookApi } from '@/api/addressBook'
import { expect, test } from './app'

test('a colleague is found by letter, department and name, and rung', async ({ app, page }) => {
  const dialled: string[] = []
  await app.platform({ dialled })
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
  await expect(offices.getByRole('button', { name: /吴建田/ })).toBeVisible()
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

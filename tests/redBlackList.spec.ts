import { redBlackListApi } from '@/api/redBlackList'
import { expect, test } from './app'

test('the black list is emptied, and filled by hand and by its rule', async ({ app, page }) => {
  await app.as('13800000001')
  const hub = await app.open('pages/redAndBlacklist/index')
  const listedNames = hub.locator('.paged-row h2')

  await test.step('empties the list', async () => {
    await hub.getByRole('tab', { name: '黑榜' }).click()
    await hub.getByRole('button', { name: '清空' }).click()
    await page.getByRole('button', { name: '确定' }).click()
    await expect(hub.getByText('暂无数据')).toBeVisible()
    await expect(hub.getByRole('button', { name: '清空' })).toHaveCount(0)
  })

  const [keptName, removedName] = await test.step('adds two parties by hand', async () => {
    await hub.getByRole('button', { name: '新增' }).click()
    const add = app.screen('pages/redAndBlacklist/add')
    await add.getByRole('button', { name: '确认' }).click()
    await expect(page.getByText('请选择要添加的检查对象')).toBeVisible()
    const offeredNames = await add.locator('.paged-row h2').allTextContents()
    for (const index of [0, 1]) await add.getByRole('checkbox').nth(index).click()
    await add.getByRole('button', { name: '确认' }).click()
    await expect(listedNames).toHaveCount(2)
    return offeredNames.slice(0, 2)
  })

  await test.step('removes one of them', async () => {
    await listedNames.filter({ hasText: removedName }).click()
    await app.screen('pages/redAndBlacklist/details').getByRole('button', { name: '删除' }).click()
    await page.getByRole('button', { name: '确定' }).click()
    await expect(listedNames).toHaveCount(1)
  })

  const rulesTab = hub.getByRole('tab', { name: '上榜设置' })
  const save = async () => {
    await hub.getByRole('button', { name: '确认' }).click()
    await page.getByRole('button', { name: '确定' }).click()
  }
  await test.step('opens the rules, which load at the second try', async () => {
    await app.fault(redBlackListApi.querySetting, 500, { times: 1 })
    await rulesTab.click()
    await hub.getByRole('button', { name: '加载失败，点击重试' }).click()
    await expect(hub.getByRole('switch', { name: '启用①' })).toBeChecked()
  })

  await test.step('may not save the rules, because a colleague has switched those of the black list off meanwhile', async () => {
    const { data } = await app.call(redBlackListApi.querySetting, '13800000002', undefined)
    const blackSetting = data.blackSetting.map((rule) => ({ ...rule, status: 0 }))
    await app.call(redBlackListApi.ChangeSettings, '13800000002', { ...data, blackSetting })
    await save()
    await expect(page.getByText('周晓禾已修改此内容')).toBeVisible()
  })

  await test.step('opens the rules anew, and enables another one, which puts parties on the list', async () => {
    await hub.getByRole('tab', { name: '黑榜', exact: true }).click()
    await rulesTab.click()
    await hub.getByRole('tab', { name: '黑榜设置' }).click()
    // Rule ① has no such field, so the first one belongs to rule ②.
    await hub.getByRole('textbox', { name: '检查次数' }).first().fill('1')
    await hub.getByRole('switch', { name: '启用②' }).click()
    await save()
    await expect(page.getByText('设置成功')).toBeVisible()
    await expect(hub.getByRole('switch', { name: '启用①' })).not.toBeChecked()
    await hub.getByRole('tab', { name: '黑榜', exact: true }).click()
    await expect.poll(() => listedNames.count()).toBeGreaterThan(1)
  })

  await test.step('opens a party that the rule has listed, and reads what its inspections found', async () => {
    await listedNames.filter({ hasNotText: keptName }).first().click()
    const details = app.screen('pages/redAndBlacklist/details')
    await details.getByRole('button', { name: '检查记录' }).click()
    await expect(details.getByRole('listitem').first()).not.toContainText('暂无违法行为')
    // Back leads from the inspections to the party's record, which is the same page.
    await page.goBack()
    await expect(details.getByRole('button', { name: '删除' })).toBeVisible()
  })
})

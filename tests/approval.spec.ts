import { expect, test, type App } from './app'

/** Hands the phone over. Another hash alone would not start the app anew. */
async function handTo(app: App, loginName: string) {
  await app.as(loginName)
  await app.page.goto('about:blank')
}

test('a seal is asked for, put on the paper by its approver, and seen by who asked', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  const hub = await app.open('pages/invesEvidence/add', { id: '1' })
  await hub.getByText('制作抽样取证凭证').click()
  await page.getByRole('button', { name: '新增' }).last().click()
  const voucher = app.screen('pages/invesEvidence/samplingForensics/addEdit')
  await voucher.getByRole('button', { name: '保存' }).click()
  await expect(page.getByText('保存成功')).toBeVisible()
  await voucher.getByText('文书预览并签字').click()
  await page.getByRole('button', { name: '申请盖章' }).click()
  await page.getByRole('button', { name: '正常审批盖章' }).click()
  await expect(page.getByText('发起审批成功')).toBeVisible()

  await handTo(app, '13800000010')
  const workbench = await app.open('pages/index/index')
  await workbench.getByRole('button', { name: '待办工作' }).click()
  await app
    .screen('pages/process/index')
    .getByRole('button', { name: /抽样取证凭证/ })
    .click()
  const task = app.screen('pages/process/detail')
  await expect(task.locator('canvas').first()).toBeVisible()
  await expect(task.getByRole('button', { name: '同意' })).toHaveCount(0)
  await task.getByRole('button', { name: '盖章', exact: true }).click()
  await expect(page.getByText('盖章成功')).toBeVisible()
  await task.getByRole('button', { name: '同意' }).click()
  await expect(page.getByText('提交成功')).toBeVisible()
  await expect(app.screen('pages/process/index').getByText('暂无数据')).toBeVisible()

  await handTo(app, '13800000001')
  await app.open('pages/invesEvidence/add', { id: '1' })
  await hub.getByText('1份抽样取证凭证').click()
  await expect(app.screen('pages/invesEvidence/samplingForensics/index').getByText('已盖章')).toBeVisible()
})

import { expect, test } from './app'
import { signIn } from './signIn'
import { serveSite } from './site'

test('in a form an officer can type at any place of a number, learns which field is missing, and keeps what he typed', async ({
  page,
  backend,
}) => {
  test.setTimeout(180_000)
  // The page that shows the app's widgets has a form, too.
  const site = await serveSite('gallery', backend)
  await signIn(page.context(), backend, '13800000001')
  await page.goto(site.url)
  const form = page.locator('form:has(.save)')
  const save = form.getByRole('button', { name: '保存' })

  // The field of the fine takes "。" for the decimal point, and drops what isn't part of a number.
  const fine = form.getByLabel('罚款金额')
  await fine.pressSequentially('1a2。50.')
  await expect(fine).toHaveValue('12.50')
  // The caret goes between the 1 and the 2.
  for (let i = 0; i < 4; i++) await fine.press('ArrowLeft')
  await fine.pressSequentially('x34')
  await expect(fine).toHaveValue('1342.50')
  // The field takes eight signs, so only one of these fits.
  await fine.pressSequentially('567')
  await expect(fine).toHaveValue('13452.50')
  await fine.press('End')
  await fine.pressSequentially('9')
  await expect(fine).toHaveValue('13452.50')
  // A text that replaces the whole number is cut.
  await fine.selectText()
  await page.keyboard.insertText('987654321')
  await expect(fine).toHaveValue('98765432')
  await fine.fill('13452.50')

  await form.getByLabel('检查时间').fill('2026-03-01T09:30')
  await expect(form).toContainText('2026-03-01 09:30')

  // Name and unit are required. The form asks for one after the other.
  await save.click()
  await expect(page.getByText('请输入真实姓名', { exact: true })).toBeVisible()
  await expect(form.getByLabel('真实姓名')).toBeFocused()
  await page.keyboard.type(' 陈立农 ')
  await save.click()
  await expect(page.getByText('请选择执法单位', { exact: true }).last()).toBeVisible()
  // On this page the tap itself fills in a unit: no chooser opens.
  await form.getByRole('button', { name: '执法单位' }).click()

  await save.click()
  await expect(page.getByText('保存成功')).toBeVisible()
  await expect(form.getByLabel('真实姓名')).toHaveValue('陈立农')
  await expect(fine).toHaveValue('13452.50')
  await site.close()
})

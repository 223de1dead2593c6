import { createCanvas } from '@napi-rs/canvas'
import { userApi } from '@/api/user'
import { expect, test } from './app'
import { encryptedForStore } from './signIn'

test('an officer signs, puts the profile right, signs out, and leaves the phone to a colleague', async ({
  app,
  page,
}) => {
  await app.as('13800000001')
  await app.open('pages/index/index')
  const userLoaded = page.waitForResponse(`**${userApi.getUserInfo.path}`)
  await page.getByRole('button', { name: /我的$/ }).click()
  const my = app.screen('pages/my/index')
  await expect(my).toContainText('陈立农')
  await userLoaded

  await test.step('draws a new signature', async () => {
    await app.fault(userApi.getUserInfo, 500, { times: 1 })
    await my.getByText('我的签名').click()
    await page.getByText('加载失败，点击重试').click()
    await page.getByRole('button', { name: '清空' }).click()
    await page.getByRole('button', { name: '确定', exact: true }).click()
    await page.getByRole('button', { name: '签名', exact: true }).click()
    const pad = app.screen('pages/my/signature/signName')
    await pad.getByRole('button', { name: '保存' }).click()
    await expect(page.getByText('请先完成签名')).toBeVisible()
    const { x, y, width, height } = (await pad.getByLabel('签名区').boundingBox())!
    await page.mouse.move(x + width * 0.4, y + height * 0.3)
    await page.mouse.down()
    await page.mouse.move(x + width * 0.6, y + height * 0.5, { steps: 8 })
    await page.mouse.move(x + width * 0.4, y + height * 0.6, { steps: 8 })
    await page.mouse.up()
    await app.fault(userApi.usersetSign, 500, { times: 1 })
    await pad.getByRole('button', { name: '保存' }).click()
    await expect(page.getByText('服务器异常')).toBeVisible()
    // On the smaller screen a part of the signature lies beyond the edge. It is stored all the same.
    const screenSize = page.viewportSize()!
    await page.setViewportSize({ ...screenSize, height: screenSize.height / 2 })
    await pad.getByRole('button', { name: '保存' }).click()
    const signed = app.screen('pages/my/signature/index').getByRole('img', { name: '签名' })
    // The officer signs on a page that lies on its side. The stored picture has to be turned back, so that it is wider
    // than high.
    await expect
      .poll(() => signed.evaluate((image: HTMLImageElement) => image.naturalWidth / image.naturalHeight))
      .toBeGreaterThan(1)
    const isInkAtBothEnds = await signed.evaluate((image: HTMLImageElement) => {
      const { naturalWidth: width, naturalHeight: height } = image
      const context = new OffscreenCanvas(width, height).getContext('2d')!
      context.drawImage(image, 0, 0)
      const isInkFrom = (left: number) =>
        context.getImageData(left, 0, width / 4, height).data.some((value) => value > 0)
      return isInkFrom(0) && isInkFrom((width * 3) / 4)
    })
    expect(isInkAtBothEnds).toBe(true)
    await page.setViewportSize(screenSize)
    await page.goBack()
  })

  await test.step('changes picture and e-mail address', async () => {
    await my.getByRole('button', { name: '编辑资料' }).click()
    const profile = app.screen('pages/my/userInfo/index')
    const chooser = page.waitForEvent('filechooser')
    await profile.getByText('头像').click()
    const buffer = createCanvas(300, 200).toBuffer('image/jpeg')
    await (await chooser).setFiles({ name: 'me.jpg', mimeType: 'image/jpeg', buffer })
    await page.getByRole('button', { name: '确定', exact: true }).click()
    await expect(profile.getByText('头像').locator('../..').locator('img')).toBeVisible()
    await profile.getByRole('button', { name: '显示号码' }).click()
    await expect(profile).toContainText('13800000001')
    await profile.getByText('邮箱').click()
    const editor = app.screen('pages/my/userInfo/modifyInfo')
    await editor.getByPlaceholder('请输入邮箱').fill('chen.farm')
    await editor.getByRole('button', { name: '保存' }).click()
    await expect(page.getByText('请输入正确的邮箱')).toBeVisible()
    await editor.getByPlaceholder('请输入邮箱').fill('chen@farm.cn')
    await editor.getByRole('button', { name: '保存' }).click()
    await expect(profile).toContainText('chen@farm.cn')
    await expect(profile).toContainText('138****0001')
    // After a reload the list of posts wouldn't know whose posts it changes. The profile opens in its place.
    await profile.getByText('岗位').click()
    await expect(app.screen('pages/register/lawType')).toBeVisible()
    await page.reload()
    await expect(profile).toContainText('chen@farm.cn')
    await expect(app.screen('pages/register/lawType')).toHaveCount(0)
    await page.goBack()
    await page.getByRole('button', { name: /我的$/ }).click()
  })

  await test.step('signs out, and leaves nothing of his on the phone', async () => {
    // The entry stands for anything that a future screen may store. Signing out has to remove it too.
    await page.evaluate((value) => localStorage.setItem('somethingNew', value), encryptedForStore('李大山'))
    await my.getByText('退出').click()
    await page.getByRole('button', { name: '确认', exact: true }).click()
    await expect(page.getByText('本机号码一键登录')).toBeVisible()
    await expect(page.locator('[data-route]')).toHaveCount(1)
    const storedKeys = await page.evaluate(() => Object.keys(localStorage))
    for (const key of ['token', 'USER_INFO', 'USER_DATA', 'userCount', 'somethingNew'])
      expect(storedKeys).not.toContain(key)
    // Whether the guide to the workbench was shown is remembered for the phone, not for the officer.
    expect(storedKeys).toContain('homepageGuide')
  })

  await test.step('a colleague signs in', async () => {
    // The dialog tells what is new in this version.
    await page.getByRole('button', { name: '确定', exact: true }).click()
    const login = await app.open('pages/login/pwdLogin')
    await login.getByPlaceholder('请输入手机号').fill('13800000002')
    await login.getByPlaceholder('请输入密码').fill('Zhifa@2026')
    await login.getByRole('checkbox').click()
    await login.getByRole('button', { name: '登录', exact: true }).click()
    await expect(app.screen('pages/index/index')).toBeVisible()
    await page.getByRole('button', { name: /我的$/ }).click()
    await expect(my).toContainText('周晓禾')
    await expect(my).not.toContainText('陈立农')
  })
})

test('who changes his password needs the old one for that, and signs in with the new one', async ({
  app,
  page,
}) => {
  await app.as('13800000002')
  const form = await app.open('pages/my/accountSecurity/modifyPwd')
  await form.getByPlaceholder('请输入原密码').fill('Wrong@2026')
  await form.getByPlaceholder('请输入新密码').fill('Nongye@2026')
  await form.getByPlaceholder('再次输入确认').fill('Nongye@2026')
  await form.getByRole('button', { name: '完成' }).click()
  await expect(page.getByText('原密码不正确')).toBeVisible()
  await form.getByPlaceholder('请输入原密码').fill('Zhifa@2026')
  await form.getByRole('button', { name: '完成' }).click()
  const login = app.screen('pages/login/pwdLogin')
  // The dialog tells what is new in this version.
  await page.getByRole('button', { name: '确定', exact: true }).click()
  await login.getByPlaceholder('请输入手机号').fill('13800000002')
  await login.getByPlaceholder('请输入密码').fill('Nongye@2026')
  await login.getByRole('checkbox').click()
  await login.getByRole('button', { name: '登录', exact: true }).click()
  await expect(app.screen('pages/index/index')).toBeVisible()
})

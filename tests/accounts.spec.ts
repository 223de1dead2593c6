import type { Page } from '@playwright/test'
import { authApi, type SmsService } from '@/api/auth'
import { commonApi } from '@/api/common'
import { filesApi } from '@/api/file'
import { SUCCESS } from '@/api/operation'
import { userApi } from '@/api/user'
import { eachTry, expect, holdRequests, loseAnswer, test, type App } from './app'
import { photographSample } from './photograph'
import { SAMPLE_PASSWORD } from './signIn'

const PASSWORD = 'Nongye@2026'
const WAITING_ACCOUNT = '13800000006'

/** The code that the back end would have sent to this number. */
async function smsCode(app: App, mobile: string) {
  const html = await (await fetch(`${app.url}/stand-in/sms`)).text()
  return new RegExp(`<td>${mobile}</td><td>\\w+</td><td>(\\d{4})</td>`).exec(html)![1]
}

/** The page with the field opens only once the code has been sent. */
async function receiveCode(app: App, mobile: string) {
  const field = app.screen('pages/verifyCode/index').getByLabel('验证码')
  await expect(field).toBeVisible()
  return { field, code: await smsCode(app, mobile) }
}

async function typeCode(app: App, mobile: string) {
  const { field, code } = await receiveCode(app, mobile)
  await field.fill(code)
}

/** Lets the administrator admit or refuse a new account. */
async function decideOnAccount(app: App, name: string, state: 'active' | 'refused') {
  const pending = await (await fetch(`${app.url}/stand-in/accounts`)).text()
  const id = new RegExp(`${name}[^]*?accounts/(\\d+)`).exec(pending)![1]
  await fetch(`${app.url}/stand-in/accounts/${id}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
    body: `state=${state}`,
  })
}

/** Only the first login page after an attempt to sign in shows the notice about the new version. */
async function openLogin(app: App, page: Page, route: 'pages/login/pwdLogin' | 'pages/login/smsLogin') {
  const isAppOpen = page.url().startsWith('http')
  const showsNotice = isAppOpen && (await page.evaluate(() => !!localStorage.showUpgrade))
  const login = await app.open(route)
  if (showsNotice) await page.getByRole('button', { name: '确定', exact: true }).click()
  return login
}

async function signIn(app: App, page: Page, mobile: string, password: string) {
  const login = await openLogin(app, page, 'pages/login/pwdLogin')
  await login.getByPlaceholder('请输入手机号').fill(mobile)
  await login.getByPlaceholder('请输入密码').fill(password)
  await login.getByRole('checkbox').click()
  await login.getByRole('button', { name: '登录', exact: true }).click()
}

test('a new officer registers, completes the account while it waits, is approved and signs in', async ({
  app,
  page,
}) => {
  const mobile = '13912340001'
  // An officer comes to the registration from a login page, which stays open below.
  await openLogin(app, page, 'pages/login/pwdLogin')
  await app.open('pages/register/selectRole')
  await page.getByRole('button', { name: /单位人员/ }).click()
  const form = app.screen('pages/register/worker')

  await test.step('registers', async () => {
    await form.getByRole('button', { name: '科室' }).click()
    await expect(page.getByText('请先选择执法单位')).toBeVisible()
    await form.getByRole('button', { name: '执法单位' }).click()
    await page.getByPlaceholder('执法单位', { exact: true }).fill('麦溪')
    await page.getByText('搜索', { exact: true }).click()
    await page.getByRole('button', { name: '麦溪县农业综合行政执法大队' }).click()
    await form.getByRole('button', { name: '科室' }).click()
    await page.getByRole('button', { name: '执法一大队' }).click()
    await page.getByRole('button', { name: '确认' }).click()
    await form.getByPlaceholder('请输入真实姓名').fill('程小满')
    await form.getByRole('button', { name: '职位' }).click()
    await page.getByRole('radio', { name: '执法队员' }).click()
    await form.getByPlaceholder('请输入手机号').pressSequentially(mobile)
    const applyForCode = async () => {
      await form.getByPlaceholder('请输入密码').fill(PASSWORD)
      await form.getByPlaceholder('请输入确认密码').fill(PASSWORD)
      await form.getByRole('button', { name: '注册' }).click()
    }
    await applyForCode()
    await receiveCode(app, mobile)
    // The phone ends the app while he reads his code in another one.
    await page.reload()
    await page.getByRole('button', { name: '继续填写' }).click()
    await applyForCode()
    await typeCode(app, mobile)
    await expect(page.getByText('注册成功，请等待管理员审核！')).toBeVisible()
  })

  const completion = app.screen('pages/login/perfectInfo')
  await test.step('completes the account', async () => {
    await signIn(app, page, mobile, PASSWORD)
    await page.getByRole('button', { name: '完善信息' }).click()
    await expect(completion.getByRole('button', { name: '执法单位' })).toHaveText(
      '麦溪县农业综合行政执法大队',
    )
    await completion.getByPlaceholder('请输入执法证号').fill('691029999')
    const chooser = page.waitForEvent('filechooser')
    await completion.getByRole('button', { name: '添加照片' }).click()
    await page.getByRole('button', { name: '从相册选择' }).click()
    const proof = { name: 'id.png', mimeType: 'image/png', buffer: await page.screenshot() }
    await (await chooser).setFiles(proof)
    await completion.getByRole('button', { name: '查看第1张照片' }).click()
    await expect(app.screen('pages/lawEnforcementCheck/liveCheck/photoMax').locator('img')).toBeVisible()
    await page.goBack()
    await completion.getByRole('button', { name: '确定' }).click()
    await expect(page.getByText('保存成功')).toBeVisible()
  })

  await test.step('completes it again after the phone has lost its copy of the photo', async () => {
    // The version notice is due now, and is shown only once. The reloaded page might show it just after `openLogin` has
    // found it due. Then `openLogin` would wait for it on the next page in vain.
    await page.evaluate(() => localStorage.removeItem('showUpgrade'))
    await page.reload()
    await signIn(app, page, mobile, PASSWORD)
    await page.getByRole('button', { name: '完善信息' }).click()
    await expect(completion.getByRole('button', { name: '查看第1张照片' }).locator('img')).toBeVisible()
    await completion.getByRole('button', { name: '确定' }).click()
    await expect(page.getByText('保存成功')).toBeVisible()
  })

  await test.step('is approved, and signs in', async () => {
    await decideOnAccount(app, '程小满', 'active')
    await signIn(app, page, mobile, PASSWORD)
    await expect(app.screen('pages/index/index')).toBeVisible()
  })
})

test('a proof that one applicant could not send stays out of what the next one sends', async ({ app }) => {
  const open = (id: string) =>
    app.open('pages/login/perfectInfo', { loginCountInfo: JSON.stringify({ id, mobile: `1391234000${id}` }) })
  await app.fault(filesApi.upload, 503)
  const completion = await open('1')
  await photographSample(app, completion.getByRole('button', { name: '添加照片' }), 'text')
  await expect(completion.getByText('待上传')).toBeVisible()
  await app.page.goto('about:blank')
  await open('2')
  // Time enough to read from the phone which photos wait there.
  await app.page.waitForTimeout(500)
  await expect(completion.getByText('待上传')).toBeHidden()
  await app.page.goto('about:blank')
  await open('1')
  await expect(completion.getByText('待上传')).toBeVisible()
})

test('an officer who forgot his password gets a code on his phone, and chooses a new password', async ({
  app,
  page,
}) => {
  const mobile = '13800000002'
  await openLogin(app, page, 'pages/login/pwdLogin')
  await page.getByRole('button', { name: '登录遇到问题?' }).click()
  await page.getByRole('button', { name: /忘记密码/ }).click()
  await page.getByRole('textbox', { name: '手机号' }).fill(mobile)
  await page.getByRole('button', { name: '获取短信验证码' }).click()
  const { field, code } = await receiveCode(app, mobile)
  await field.fill(code === '0000' ? '1111' : '0000')
  await expect(page.getByText('验证码错误')).toBeVisible()
  await field.fill(code)
  const reset = app.screen('pages/forgotPwd/resetPwd')
  await reset.getByPlaceholder('请输入新密码').fill(PASSWORD)
  await reset.getByPlaceholder('请确认新密码').fill(PASSWORD)
  await reset.getByRole('button', { name: '确认修改' }).click()
  await expect(page.getByText('修改成功')).toBeVisible()
  await signIn(app, page, mobile, PASSWORD)
  await expect(app.screen('pages/index/index')).toBeVisible()
})

test('a signed-in officer who forgot his password sets a new one by code, though the first answer is lost', async ({
  app,
  page,
}) => {
  const mobile = '13800000002'
  await app.as(mobile)
  const form = await app.open('pages/my/accountSecurity/modifyPwd')
  await form.getByRole('button', { name: '忘记原密码' }).click()
  await page.getByRole('button', { name: '发送' }).click()
  await typeCode(app, mobile)
  const reset = app.screen('pages/my/accountSecurity/setPwd')
  await reset.getByPlaceholder('请输入新密码').fill(PASSWORD)
  await reset.getByPlaceholder('再次输入确认').fill(PASSWORD)
  await page.route('**/resetPwd', loseAnswer, eachTry)
  await reset.getByRole('button', { name: '完成' }).click()
  await expect(page.getByText('未收到服务器答复')).toBeVisible()
  await reset.getByRole('button', { name: '完成' }).click()
  await expect(page.getByText('修改成功')).toBeVisible()
})

/** Like `holdRequests`, but the returned function also waits until the app has had time to act on the answer. */
async function holdAnswer(page: Page, urls: string) {
  const release = await holdRequests(page, urls)
  return async () => {
    const answered = page.waitForResponse(urls)
    release()
    await answered
    await page.waitForTimeout(300)
  }
}

test('who goes back while his code is checked stays where he went', async ({ app, page }) => {
  const mobile = '13800000002'
  const recovery = await app.open('pages/forgotPwd/index')
  await recovery.getByRole('textbox', { name: '手机号' }).fill(mobile)
  await recovery.getByRole('button', { name: '获取短信验证码' }).click()
  const answerCheck = await holdAnswer(page, '**/checkSmsCode')
  await typeCode(app, mobile)
  await page.goBack()
  await answerCheck()
  await expect(app.screen('pages/forgotPwd/resetPwd')).toHaveCount(0)
})

test('a new password whose code has become void is refused with the reason', async ({ app, page }) => {
  const mobile = '13800000002'
  const recovery = await app.open('pages/forgotPwd/index')
  await recovery.getByRole('textbox', { name: '手机号' }).fill(mobile)
  await recovery.getByRole('button', { name: '获取短信验证码' }).click()
  await typeCode(app, mobile)
  const reset = app.screen('pages/forgotPwd/resetPwd')
  await reset.getByPlaceholder('请输入新密码').fill(PASSWORD)
  await reset.getByPlaceholder('请确认新密码').fill(PASSWORD)
  // The checked code is void once a newer one is sent, as it is after ten minutes.
  await app.call(authApi.sendSms, mobile, { mobile, serviceType: 'RETRIEVE_PASSWORD' })
  await reset.getByRole('button', { name: '确认修改' }).click()
  await expect(page.getByText('请重新验证手机号')).toBeVisible()
})

test('who has gone on to the login by code stays there when the app learns that it has no one-tap login', async ({
  app,
  page,
}) => {
  // The one-tap login needs a mobile carrier, who proves the officer's number. The back end can stand in for the
  // carrier. Here it answers that it doesn't, and only after the officer has gone on.
  await page.route('**/stand-ins', (route) => route.fulfill({ status: 404 }))
  const answerCarrier = await holdAnswer(page, '**/stand-ins')
  await page.goto(app.url)
  await page.getByRole('button', { name: '切换手机号' }).click()
  const number = app.screen('pages/login/smsLogin').getByPlaceholder('请输入手机号')
  await number.fill('13800000009')
  await answerCarrier()
  await expect(number).toHaveValue('138 0000 0009')
})

for (const [account, mobile, message] of [
  ['an account that waits for its approval', WAITING_ACCOUNT, '注册成功，请等待管理员审核！'],
  ['a refused account', '13800000007', '执法证号与登记信息不符'],
  ['an account for computers only', '13800000008', '帐号不允许登录'],
  ['a number without an account', '13999999999', '手机号未注册，是否注册？'],
])
  test(`${account} can't sign in: ${message}`, async ({ app, page }) => {
    await signIn(app, page, mobile, SAMPLE_PASSWORD)
    await expect(page.getByText(message)).toBeVisible()
  })

test('a number signs in with the code that was sent to it', async ({ app, page }) => {
  const login = await openLogin(app, page, 'pages/login/smsLogin')
  const number = login.getByPlaceholder('请输入手机号')
  await number.pressSequentially('13800000009')
  await expect(number).toHaveValue('138 0000 0009')
  // The field is full. If it took another digit in its middle, the last one would fall out, and the number would be a
  // stranger's.
  for (let i = 0; i < 4; i++) await number.press('ArrowLeft')
  await number.press('5')
  await expect(number).toHaveValue('138 0000 0009')

  await login.getByRole('checkbox').click()
  await page.clock.install()
  await login.getByRole('button', { name: '获取验证码' }).click()
  await expect(page.getByText('138****0009')).toBeVisible()
  const code = app.screen('pages/verifyCode/index')
  await expect(code.getByLabel('验证码')).toBeFocused()

  // Another code can be sent after a minute.
  await page.clock.runFor(50_000)
  await expect(code.getByText('s后重新发送')).toBeVisible()
  await page.clock.runFor(10_000)
  await code.getByRole('button', { name: '重新发送' }).click()
  await expect(code.getByText('s后重新发送')).toBeVisible()

  // The back end signs him in, but its answer is lost.
  await page.route(`**${authApi.login.path}`, loseAnswer, { times: 1 })
  await typeCode(app, '13800000009')
  await expect(app.screen('pages/index/index')).toBeVisible()

  // Somebody who has seen the code can't use it on another phone.
  const mobile = '13800000009'
  const seenCode = { mobile, serviceType: 'LOGIN_REGISTER', code: await smsCode(app, mobile) } as const
  const reply = await app.call(authApi.checkSmsCode, '13800000001', seenCode)
  expect(reply.code).not.toBe(SUCCESS)
})

test('a password is reset only from the phone that has just given the right code, and only once', async ({
  app,
}) => {
  const mobile = '13800000002'
  // The requests come from the phones of two other officers.
  const phone = '13800000001'
  const otherPhone = '13800000009'
  const serviceType = 'RETRIEVE_PASSWORD'
  async function sendCode() {
    await app.call(authApi.sendSms, phone, { mobile, serviceType })
    return smsCode(app, mobile)
  }
  async function checkCode(code: string) {
    const reply = await app.call(authApi.checkSmsCode, phone, { mobile, serviceType, code })
    return reply.code
  }
  async function resetPassword(fromPhone: string) {
    const reply = await app.call(authApi.resetPwd, fromPhone, {
      mobile,
      password: PASSWORD,
      rpassword: PASSWORD,
    })
    return reply.code
  }

  await test.step('five wrong codes make the right one void', async () => {
    const code = await sendCode()
    expect(await resetPassword(phone)).not.toBe(SUCCESS)
    for (let i = 0; i < 5; i++) expect(await checkCode('none')).not.toBe(SUCCESS)
    expect(await checkCode(code)).not.toBe(SUCCESS)
  })

  await test.step('the right code allows one new password, from the same phone', async () => {
    const code = await sendCode()
    expect(await checkCode(code)).toBe(SUCCESS)
    expect(await resetPassword(otherPhone)).not.toBe(SUCCESS)
    expect(await resetPassword(phone)).toBe(SUCCESS)
    expect(await resetPassword(phone)).not.toBe(SUCCESS)
  })
})

test('a code that has signed a phone in opens no login there after the officer has ended it', async ({
  app,
}) => {
  const mobile = '13800000009'
  // The requests come from the phone of another officer, who has seen the code.
  const phone = '13800000001'
  async function sendAndCheckCode(serviceType: SmsService) {
    await app.call(authApi.sendSms, phone, { mobile, serviceType })
    const code = await smsCode(app, mobile)
    await app.call(authApi.checkSmsCode, phone, { mobile, serviceType, code })
    return code
  }
  const waysToEndIt = {
    'he signs out': () => app.call(authApi.logout, mobile, undefined),
    'he changes his password': () => {
      const change = {
        id: '9',
        setPasswordFlag: 2,
        password: SAMPLE_PASSWORD,
        newPassword: PASSWORD,
      } as const
      return app.call(authApi.setPassword, mobile, change)
    },
    'he sets a new password by code': async () => {
      await sendAndCheckCode('RETRIEVE_PASSWORD')
      return app.call(authApi.resetPwd, phone, { mobile, password: PASSWORD, rpassword: PASSWORD })
    },
  }
  for (const [way, endLogins] of Object.entries(waysToEndIt)) {
    await test.step(way, async () => {
      const code = await sendAndCheckCode('LOGIN_REGISTER')
      const request = { loginMethod: '1', mobile, code, loginAddress: '' }
      const signInByCode = async () => (await app.call(authApi.login, phone, request)).code
      expect(await signInByCode()).toBe(SUCCESS)
      expect((await endLogins()).code).toBe(SUCCESS)
      expect(await signInByCode()).not.toBe(SUCCESS)
    })
  }
})

/** 程小满 applies for a unit of that name and area, and for his own account in it. */
async function applyWithUnit(app: App, mobile: string, companyName: string, areaCode: string) {
  // He has no login yet, so his requests come from the phone of an officer.
  const phone = '13800000001'
  await app.call(authApi.sendSms, phone, { mobile, serviceType: 'REGISTER' })
  const sendCode = await smsCode(app, mobile)
  await app.call(authApi.checkSmsCode, phone, { mobile, serviceType: 'REGISTER', code: sendCode })
  const WITH_NEW_UNIT = 1
  const unit = { registerMethod: WITH_NEW_UNIT, companyName, code: areaCode } as const
  const person = { name: '程小满', mobile, password: SAMPLE_PASSWORD, rpassword: SAMPLE_PASSWORD }
  const reply = await app.call(authApi.register, phone, { ...unit, ...person, sendCode })
  expect(reply.code).toBe(SUCCESS)
}

test('a unit that was refused may apply again, and its documents then name its authority', async ({
  app,
}) => {
  const mobile = '13912340002'
  await applyWithUnit(app, mobile, '青穗市种子管理站', '690100')
  await decideOnAccount(app, '程小满', 'refused')
  await applyWithUnit(app, mobile, '青穗市种子管理站', '690100')
  await decideOnAccount(app, '程小满', 'active')
  const authority = await app.call(commonApi.getParam, mobile, { paramCode: 'office_name' })
  expect(authority.data).toBe('青穗市农业农村局')
})

test("officers of a town's unit find its parties and add others, though no areas lie below the town", async ({
  app,
}) => {
  const mobile = '13912340002'
  await applyWithUnit(app, mobile, '城关镇综合行政执法队', '690101001')
  await decideOnAccount(app, '程小满', 'active')
  await app.as(mobile)
  const chooser = await app.open('pages/newPlan/checkObject')
  await expect(chooser.getByRole('checkbox', { name: '罗满仓' })).toBeVisible()
  await expect(chooser.getByRole('button', { name: '城关镇(1)' })).toBeVisible()

  const form = await app.open('pages/invesEvidence/basicInfo/manualEntry')
  await form.getByRole('button', { name: /所在地区/ }).tap()
  const areas = app.screen('pages/register/selectArea')
  await expect(areas.getByRole('button', { name: '请选择村庄' })).toBeVisible()
  await areas.getByRole('button', { name: '确认' }).tap()
  await expect(form.getByRole('button', { name: /所在地区/ })).toHaveText('禾川省青穗市东篱区城关镇')
})

test('an applicant who has completed his account no longer sees the dialog that led him there', async ({
  app,
  page,
}) => {
  await app.open('pages/login/smsLogin')
  await page.getByRole('button', { name: '其他登录方式' }).click()
  await page.getByRole('button', { name: /密码登录/ }).click()
  const login = app.screen('pages/login/pwdLogin')
  await login.getByPlaceholder('请输入手机号').fill(WAITING_ACCOUNT)
  await login.getByPlaceholder('请输入密码').fill(SAMPLE_PASSWORD)
  await login.getByRole('checkbox').click()
  await login.getByRole('button', { name: '登录', exact: true }).click()
  await page.getByRole('button', { name: '完善信息' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('保存成功')).toBeVisible()
  await expect(page.getByText('注册成功，请等待管理员审核！')).toBeHidden()
})

test('an applicant who has changed his unit can be chosen by his new colleagues', async ({ app, page }) => {
  await signIn(app, page, WAITING_ACCOUNT, SAMPLE_PASSWORD)
  await page.getByRole('button', { name: '完善信息' }).click()
  const completion = app.screen('pages/login/perfectInfo')
  await completion.getByRole('button', { name: '执法单位' }).click()
  await page.getByPlaceholder('执法单位', { exact: true }).fill('麦溪')
  await page.getByText('搜索', { exact: true }).click()
  await page.getByRole('button', { name: '麦溪县农业综合行政执法大队' }).click()
  await completion.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('保存成功')).toBeVisible()
  await decideOnAccount(app, '蒋秋实', 'active')

  await app.as('13800000011')
  await page.reload()
  const people = await app.open('pages/comPages/choosePeople')
  await expect(people.getByRole('checkbox', { name: '蒋秋实' })).toBeVisible()
})

test('a one-tap login that breaks off can be repeated', async ({ app, page }) => {
  await page.goto(app.url)
  await app.fault(userApi.getUserInfo, 500, { times: 1 })
  await page.getByRole('checkbox').click()
  const signIn = async () => {
    await page.getByRole('button', { name: '本机号码一键登录/注册' }).click()
    await page.getByRole('button', { name: '本机号码一键登录', exact: true }).click()
  }
  await signIn()
  await expect(page.getByText('登录失败')).toBeVisible()
  await signIn()
  await expect(app.screen('pages/index/index')).toBeVisible()
})

test('the carrier’s sheet closes for an officer who chooses to sign in with another number', async ({
  app,
  page,
}) => {
  await page.goto(app.url)
  await page.getByRole('checkbox').click()
  await page.getByRole('button', { name: '本机号码一键登录/注册' }).click()
  await page.getByRole('dialog').getByRole('button', { name: '切换手机号' }).click()
  // The login page that opens shows the notice about the new version.
  await page.getByRole('button', { name: '确定', exact: true }).click()
  const login = app.screen('pages/login/smsLogin')
  await login.getByPlaceholder('请输入手机号').tap()
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('an officer can sign in without answering whether the app may read his position', async ({
  app,
  page,
}) => {
  await page.addInitScript(() => {
    navigator.permissions.query = async () => ({ state: 'prompt' }) as PermissionStatus
    navigator.geolocation.getCurrentPosition = () => {}
  })
  await signIn(app, page, '13800000001', SAMPLE_PASSWORD)
  await expect(app.screen('pages/index/index')).toBeVisible()
})

test('two taps on the button sign in once', async ({ app, page }) => {
  let logins = 0
  page.on('request', (request) => {
    if (request.url().endsWith(authApi.login.path)) logins++
  })
  // A login begins with this request. The second tap comes before its answer.
  const answerFirstTap = await holdRequests(page, '**/isReviewRole*')
  const login = await app.open('pages/login/pwdLogin')
  await login.getByPlaceholder('请输入手机号').fill('13800000001')
  await login.getByPlaceholder('请输入密码').fill(SAMPLE_PASSWORD)
  await login.getByRole('checkbox').click()
  await login.getByRole('button', { name: '登录', exact: true }).dblclick()
  answerFirstTap()
  await expect(app.screen('pages/index/index')).toBeVisible()
  expect(logins).toBe(1)
})

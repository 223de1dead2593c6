import { authApi, type Registration } from '@/api/auth'
import { escapeHtml } from '@/rules/escapeHtml'
import { answer, refuse } from '../server/answer'
import { requireOwn } from '../server/rights'
import { sendPage, addStandInRoutes } from '../server/standIn'
import { transaction } from '../server/transaction'
import { accounts, changePassword, hashPassword, tryPassword, roles, type Account } from './accounts'
import { regionOf } from './area'
import { hasCheckedCode, takeCheckedCode, voidLoginCode } from './smsCodes'
import { authorityOf, departments, NUMBERS_PROPOSED, posts, units } from './units'

function checkPassword(password: string, repeated = password) {
  if (password.length < 8 || password.length > 16) refuse('密码长度 8-16 位')
  if (password !== repeated) refuse('两次密码不一致')
}

/**
 * Registers the applicant's unit with him, and says where he belongs in it. `earlier` is his account if he was refused
 * before and applies again.
 */
function registerUnit({ companyName: name = '', code: area = '' }: Registration, earlier?: Account) {
  if (!name || !regionOf(area)) refuse('请填写执法单位和区域')
  const stored = units.find((unit) => unit.name === name)
  if (stored) {
    // Who was refused may register the unit of his earlier application, as long as it has no other account.
    const isHisUnit = stored.id === earlier?.unitId
    const members = accounts.filter((one) => one.unitId === stored.id)
    if (!isHisUnit || members.length > 1) refuse('该执法单位已注册，请注册为单位人员')
  }
  const unit = units.save({
    id: stored?.id,
    name,
    area,
    // Its inspections are recorded on the national form.
    regionType: 1,
    authority: authorityOf(area),
    caseConfig: NUMBERS_PROPOSED,
  })
  const department =
    departments.find((one) => one.unitId === unit.id) ?? departments.save({ name: '综合科', unitId: unit.id })
  return { unitId: unit.id, departmentId: department.id, postIds: [posts[0].id] }
}

/** The `registerMethod` of an applicant who registers his unit, too. With any other he joins one. */
const WITH_NEW_UNIT = 1

/** Finds the unit that the applicant wants to join, or registers a new one. Answers his unit, department and post. */
function joinUnit(request: Registration, earlier?: Account) {
  if (Number(request.registerMethod) === WITH_NEW_UNIT) return registerUnit(request, earlier)
  const { companyId: unitId = '', deptId: departmentId = '', postId = '' } = request
  if (!units.get(unitId)) refuse('执法单位不存在')
  if (departments.get(departmentId)?.unitId !== unitId) refuse('科室不属于所选执法单位')
  return { unitId, departmentId, postIds: [postId] }
}

/** The refused account with this number, if there is one. Refuses a number that has any other account. */
function earlierApplication(mobile: string) {
  const account = accounts.find((one) => one.mobile === mobile)
  if (account?.state === 'auditing') refuse('帐号正在审核中，请耐心等待。', 'A0304')
  if (account && account.state !== 'refused') refuse('帐号已存在', 'A0150')
  return account
}

answer(authApi.register, async ({ params, deviceCode }) => {
  const { name, mobile, password, rpassword, lawNumber = '', businessSpeciality = '' } = params
  // Tells the applicant at once that his number has an account; it is asked again below.
  earlierApplication(mobile)
  checkPassword(password, rpassword)
  const whichCode = [mobile, 'REGISTER', deviceCode, params.sendCode] as const
  if (!hasCheckedCode(...whichCode)) refuse('请重新获取验证码')
  const passwordHash = await hashPassword(password)
  transaction(() => {
    // The same application may have come twice while the password was hashed.
    const earlier = earlierApplication(mobile)
    if (!takeCheckedCode(...whichCode)) refuse('请重新获取验证码')
    const { unitId, departmentId, postIds } = joinUnit(params, earlier)
    accounts.save({
      id: earlier?.id,
      unitId,
      departmentId,
      postIds,
      name,
      mobile,
      loginName: mobile,
      passwordHash,
      lawNumber,
      businessSpeciality,
      roles: [roles.officer],
      state: 'auditing',
    })
  })
})

answer(authApi.resetPwd, async ({ params, deviceCode, token }) => {
  const { mobile, password, rpassword } = params
  const account = accounts.find((one) => one.mobile === mobile || one.loginName === mobile)
  if (!account) refuse('手机号未注册', 'A0201')
  checkPassword(password, rpassword)
  if (!takeCheckedCode(account.mobile, 'RETRIEVE_PASSWORD', deviceCode)) refuse('请重新验证手机号')
  // If the answer is lost, the app sends the request again. The back end recognises it by its officer, so his login on
  // that phone goes on.
  changePassword(account.id, await hashPassword(password), { keepsLogin: token })
  voidLoginCode(account.mobile)
})

answer(authApi.setPassword, async ({ params, user, token }) => {
  // Officers change only their own password: that of the account with their own id.
  requireOwn(accounts.get(params.id) ?? refuse('帐号不存在'), user, 'id')
  checkPassword(params.newPassword)
  if (user.passwordHash && !(await tryPassword(params.password ?? '', user))) refuse('原密码错误', 'A0400')
  changePassword(user.id, await hashPassword(params.newPassword), { keepsLogin: token })
  voidLoginCode(user.mobile)
})

/** Stands in for the administrator, who approves new accounts. */
addStandInRoutes((app) => {
  app.get('/stand-in/accounts', (_, reply) => {
    const rows = accounts
      .filter((one) => one.state === 'auditing')
      .map(
        ({ id, name, mobile, unitId }) => `<tr><td>${escapeHtml(name)}</td><td>${escapeHtml(mobile)}</td>
<td>${escapeHtml(units.get(unitId)?.name ?? '')}</td><td><form method="post" action="/stand-in/accounts/${id}">
<button name="state" value="active">通过</button> <button name="state" value="refused">不通过</button></form></td></tr>`,
      )
    const body = rows.length ? `<table>${rows.join('')}</table>` : '<p>没有待审核的帐号</p>'
    return sendPage(reply, '帐号审核（模拟）', body)
  })
  app.post('/stand-in/accounts/:id', (request, reply) => {
    const { id } = request.params as { id: string }
    const { state } = request.body as { state: string }
    if (accounts.get(id)?.state === 'auditing') {
      if (state === 'active') accounts.save({ id, state })
      else accounts.save({ id, state: 'refused', reason: '登记信息有误' })
    }
    return reply.redirect('/stand-in/accounts')
  })
})

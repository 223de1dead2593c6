import { authApi, type AuditRecord, type LoginRequest } from '@/api/auth'
import { answer, refuse } from '../server/answer'
import { areStoredFiles } from '../server/files'
import { addStandInRoutes, hasStandIns } from '../server/standIn'
import { accounts, openSession, passwordFits, sessions, type Account } from './accounts'
import { APPLICATIONS, letApply, mayApply } from './applicants'
import { withoutTicket, withTicket } from './file'
import { lawTypeNames } from './lawType'
import { takeCheckedCode } from './smsCodes'
import { units } from './units'

/** Numbers that the carrier has just confirmed, with the phone on which it did. */
const confirmed = new Map<string, { deviceCode: string; at: number }>()
const CONFIRMED_FOR = 5 * 60_000

/** By this the app knows that it may offer them. */
addStandInRoutes((app) => {
  app.get('/api/stand-ins', () => 'stand-ins')
})

/** Stands in for the carrier: its proof carries the number itself. */
answer(authApi.phoneLogin, ({ params, deviceCode }) => {
  if (!hasStandIns || params.access_token !== 'stand-in' || !/^1\d{10}$/.test(params.openid))
    refuse('取号失败')
  confirmed.set(params.openid, { deviceCode, at: Date.now() })
  return { phoneNumber: params.openid }
})

const byMobile = (mobile = '') =>
  accounts.find((one) => one.mobile === mobile) ?? refuse('手机号未注册', 'A0201')

/** Who signs in, by what proves it. */
async function identify(request: LoginRequest, deviceCode: string): Promise<Account> {
  const { loginMethod, loginName, password = '', mobile = '', code } = request
  switch (String(loginMethod)) {
    case '1': {
      if (!takeCheckedCode(mobile, 'LOGIN_REGISTER', deviceCode, code ?? ''))
        refuse('验证码错误或已过期', 'A0200')
      return byMobile(mobile)
    }
    case '2': {
      const account = accounts.find((one) => one.loginName === loginName) ?? refuse('帐号不存在', 'A0201')
      if (!(await passwordFits(password, account))) refuse('用户名或密码错误', 'A0200')
      return account
    }
    case '3': {
      const proof = confirmed.get(mobile)
      if (!proof || proof.deviceCode !== deviceCode || Date.now() - proof.at > CONFIRMED_FOR)
        refuse('请重新验证本机号码')
      confirmed.delete(mobile)
      return byMobile(mobile)
    }
    default:
      return refuse('登录方式有误')
  }
}

const split = (addresses: string) => addresses.split(',').filter(Boolean)

function auditRecord(account: Account): AuditRecord {
  const { id, mobile, name, lawNumber, businessSpeciality, unitId, reviewData = '' } = account
  return {
    id,
    mobile,
    name,
    lawNumber,
    businessSpeciality,
    businessSpecialityDesc: lawTypeNames(businessSpeciality),
    companyDTO: { id: unitId, name: units.get(unitId)?.name ?? '' },
    // He has no login with which to see them.
    reviewData: split(reviewData).map(withTicket).join(),
  }
}

answer(authApi.perfectImprove, ({ params, deviceCode }) => {
  const { id, name, lawNumber, businessSpeciality, companyDTO } = params
  if (accounts.get(id)?.state !== 'auditing' || !mayApply(deviceCode, id)) refuse('请重新登录后再完善信息')
  const reviewData = split(params.reviewData).map(withoutTicket).join()
  if (!areStoredFiles(reviewData, `${APPLICATIONS}/`)) refuse('图片地址有误')
  if (companyDTO.id && !units.get(companyDTO.id)) refuse('执法单位不存在')
  const unitId = companyDTO.id || undefined
  const moved = !!unitId && unitId !== accounts.get(id)!.unitId
  const departmentId = moved ? '' : undefined
  accounts.save({ id, name, lawNumber, businessSpeciality, reviewData, unitId, departmentId })
})

answer(authApi.login, async ({ params, deviceCode }) => {
  const account = await identify(params, deviceCode)
  if (account.state === 'auditing') {
    letApply(account, deviceCode)
    refuse('帐号审核中', 'A0305', { data: auditRecord(account) })
  }
  if (account.state === 'refused') refuse(account.reason ?? '审核未通过', 'A0306')
  if (account.state === 'pcOnly') refuse('帐号不允许登录', 'A0308')
  return { token: openSession(account.id) }
})

answer(authApi.logout, ({ token }) => {
  sessions.remove(token)
})

import { authApi, type AuditRecord, type LoginRequest } from '@/api/auth'
import { answer, refuse } from '../server/answer'
import { areFileStoreAddresses } from '../server/files'
import { addStandInRoutes, hasStandIns } from '../server/standIn'
import { accounts, openSession, tryPassword, sessions, type Account } from './accounts'
import { APPLICATIONS_FOLDER, letCompleteApplication, mayCompleteApplication } from './applicants'
import { withoutTicket, withTicket } from './file'
import { lawTypeNames } from './lawType'
import { hasCheckedCode, voidLoginCode } from './smsCodes'
import { units } from './units'

/** By mobile number, the phone that has just proved to the carrier that the number is its own. */
const confirmedNumbers = new Map<string, { deviceCode: string; confirmedAt: number }>()
const CONFIRMED_FOR = 5 * 60_000

// The app asks here whether stand-ins for outside services are there, and offers them if so.
addStandInRoutes((app) => {
  app.get('/api/stand-ins', () => 'stand-ins')
})

/** Stands in for the carrier, whose proof names the phone's number: here the app sends the number itself. */
answer(authApi.phoneLogin, ({ params, deviceCode }) => {
  if (!hasStandIns || params.access_token !== 'stand-in' || !/^1\d{10}$/.test(params.openid))
    refuse('取号失败')
  confirmedNumbers.set(params.openid, { deviceCode, confirmedAt: Date.now() })
  return { phoneNumber: params.openid }
})

const requireByMobile = (mobile = '') =>
  accounts.find((one) => one.mobile === mobile) ?? refuse('手机号未注册', 'A0201')

/** The values of `loginMethod`. */
const BY_SMS_CODE = '1'
const BY_PASSWORD = '2'
const BY_PHONE_NUMBER = '3'

async function identify(request: LoginRequest, deviceCode: string): Promise<Account> {
  const { loginMethod, loginName, password = '', mobile = '', code } = request
  switch (String(loginMethod)) {
    case BY_SMS_CODE: {
      // The code must have been typed on this phone before, and accepted by `checkSmsCode`. Given `undefined`,
      // `hasCheckedCode` wouldn't compare the code at all. So a request without a code counts as one with a wrong
      // code. The code isn't used up, because the phone sends it again if the answer to the login is lost.
      if (!hasCheckedCode(mobile, 'LOGIN_REGISTER', deviceCode, code ?? ''))
        refuse('验证码错误或已过期', 'A0200')
      return requireByMobile(mobile)
    }
    case BY_PASSWORD: {
      const account = accounts.find((one) => one.loginName === loginName) ?? refuse('帐号不存在', 'A0201')
      if (!(await tryPassword(password, account))) refuse('用户名或密码错误', 'A0200')
      return account
    }
    case BY_PHONE_NUMBER: {
      const proof = confirmedNumbers.get(mobile)
      if (!proof || proof.deviceCode !== deviceCode || Date.now() - proof.confirmedAt > CONFIRMED_FOR)
        refuse('请重新验证本机号码')
      return requireByMobile(mobile)
    }
    default:
      return refuse('登录方式有误')
  }
}

const split = (addresses: string) => addresses.split(',').filter(Boolean)

/** An application as its applicant gets it back, to complete it. */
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
    // The applicant has no login, so the addresses of his pictures carry tickets that open them.
    reviewData: split(reviewData).map(withTicket).join(),
  }
}

/** Completes an application that still waits for its approval. */
answer(authApi.perfectImprove, ({ params, deviceCode }) => {
  const { id, name, lawNumber, businessSpeciality, companyDTO } = params
  if (accounts.get(id)?.state !== 'auditing' || !mayCompleteApplication(deviceCode, id))
    refuse('请重新登录后再完善信息')
  const reviewData = split(params.reviewData).map(withoutTicket).join()
  if (!areFileStoreAddresses(reviewData, `${APPLICATIONS_FOLDER}/`)) refuse('图片地址有误')
  if (companyDTO.id && !units.get(companyDTO.id)) refuse('执法单位不存在')
  const unitId = companyDTO.id || undefined
  const changesUnit = !!unitId && unitId !== accounts.get(id)!.unitId
  // A department belongs to its unit. Undefined leaves the stored one as it is.
  const departmentId = changesUnit ? '' : undefined
  accounts.save({ id, name, lawNumber, businessSpeciality, reviewData, unitId, departmentId })
})

answer(authApi.login, async ({ params, deviceCode }) => {
  const account = await identify(params, deviceCode)
  if (account.state === 'auditing') {
    letCompleteApplication(account, deviceCode)
    refuse('帐号审核中', 'A0305', { data: auditRecord(account) })
  }
  if (account.state === 'refused') refuse(account.reason ?? '审核未通过', 'A0306')
  if (account.state === 'pcOnly') refuse('帐号不允许登录', 'A0308')
  return { token: openSession(account.id) }
})

answer(authApi.logout, ({ token, user }) => {
  sessions.remove(token)
  voidLoginCode(user.mobile)
})

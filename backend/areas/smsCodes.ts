import { randomInt } from 'node:crypto'
import { authApi } from '@/api/auth'
import { answer, refuse } from '../server/answer'
import { collection } from '../server/collection'
import { sendTable, addStandInRoutes, hasStandIns } from '../server/standIn'
import { commitSoFar } from '../server/transaction'
import { limitTries } from '../server/tries'
import { accounts } from './accounts'

interface SmsCode {
  id: string
  mobile: string
  serviceType: string
  code: string
  sentAt: number
  tries: number
  checkedAt?: number
  /** The phone on which it was checked. */
  deviceCode?: string
}

const MINUTE = 60_000
const CODE_LASTS = 10 * MINUTE
const TRIES_PER_CODE = 5

const smsCodes = collection<SmsCode>('smsCodes', () => [])

// A code has only four digits and each new one brings new tries, so all tries of a number are limited, too.
const wrongCodes = limitTries('code', 15, 60 * MINUTE)
const wrongCodesOfDay = limitTries('codeOfDay', 40, 24 * 60 * MINUTE)
const sentCodes = limitTries('sms', 15, 60 * MINUTE)

const codeFor = (mobile: string, serviceType: string) =>
  smsCodes.find((one) => one.mobile === mobile && one.serviceType === serviceType)

/**
 * The code that the owner of a mobile number has typed correctly on this phone within the last ten minutes.
 * Some operations send the code once more, as `typed`, and it has to be the same.
 */
function findCheckedCode(mobile: string, serviceType: string, deviceCode: string, typed?: string) {
  const code = codeFor(mobile, serviceType)
  if (!code?.checkedAt || Date.now() - code.checkedAt > CODE_LASTS) return undefined
  if (!deviceCode || code.deviceCode !== deviceCode) return undefined
  return typed === undefined || typed === code.code ? code : undefined
}

/** Whether there is such a code, which can still be used after this. */
export const hasCheckedCode = (...which: Parameters<typeof findCheckedCode>) => !!findCheckedCode(...which)

/** Whether there is such a code. It is used up by this. */
export function takeCheckedCode(...which: Parameters<typeof findCheckedCode>) {
  const code = findCheckedCode(...which)
  if (code) smsCodes.remove(code.id)
  return !!code
}

/**
 * Voids the code with which a phone has signed in. Otherwise that phone could sign in with it once more after the
 * officer has ended the login. A code that nobody has typed yet stays: the officer may be signing in on a new phone.
 */
export function voidLoginCode(mobile: string) {
  const code = codeFor(mobile, 'LOGIN_REGISTER')
  if (code?.checkedAt) smsCodes.remove(code.id)
}

/** Sends no real message: the page below shows the codes instead. */
answer(authApi.sendSms, ({ params }) => {
  // Only that page shows the codes. Without it nobody could know a code, but somebody could guess one.
  if (!hasStandIns) refuse('短信服务未开通')
  const { mobile, serviceType } = params
  if (!/^1\d{10}$/.test(mobile)) refuse('请输入正确的手机号')
  const account = accounts.find((one) => one.mobile === mobile)
  if (serviceType === 'REGISTER' || serviceType === 'MODIFY_MOBILE') {
    if (account?.state === 'auditing') refuse('帐号正在审核中，请耐心等待。', 'A0304')
    if (account && account.state !== 'refused') refuse('该手机号已注册', 'A0111')
  } else if (!account) refuse('手机号未注册', 'A0201')
  else if (account.state === 'refused') refuse(account.reason ?? '审核未通过', 'A0306')
  sentCodes.countOrRefuse(mobile)
  // A new code is saved over the last one, whose `tries` and `checkedAt` must not count for it.
  const id = codeFor(mobile, serviceType)?.id
  const code = String(randomInt(10_000)).padStart(4, '0')
  smsCodes.save({ id, mobile, serviceType, code, sentAt: Date.now(), tries: 0, checkedAt: 0 })
})

answer(authApi.checkSmsCode, ({ params, deviceCode }) => {
  const { mobile, serviceType } = params
  const sent = codeFor(mobile, serviceType)
  if (!sent || Date.now() - sent.sentAt > CODE_LASTS || sent.tries >= TRIES_PER_CODE)
    refuse('验证码已过期，请重新获取')
  // A stranger may have seen the code while its owner typed it.
  if (sent.checkedAt && sent.deviceCode !== deviceCode) refuse('验证码已使用，请重新获取')
  // Each code counts as a wrong one until it turns out to be right.
  wrongCodes.countOrRefuse(mobile)
  wrongCodesOfDay.countOrRefuse(mobile)
  if (sent.code !== params.code) {
    smsCodes.save({ id: sent.id, tries: sent.tries + 1 })
    // The refusal below would undo the count of tries.
    commitSoFar()
    refuse('验证码错误')
  }
  wrongCodes.forget(mobile)
  wrongCodesOfDay.forget(mobile)
  smsCodes.save({ id: sent.id, checkedAt: Date.now(), deviceCode })
})

addStandInRoutes((app) => {
  app.get('/stand-in/sms', (_, reply) => {
    const rows = [...smsCodes.all()]
      .sort((a, b) => b.sentAt - a.sentAt)
      .map((one) => [one.mobile, one.serviceType, one.code, new Date(one.sentAt).toLocaleTimeString('zh-CN')])
    return sendTable(reply, '短信验证码（模拟）', rows)
  })
})

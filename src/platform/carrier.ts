import { testAnswer } from './answers'
import { isPhone, osName } from './device'
import { loadLayer, showLayer } from './layer'
import { hasStandIns } from '@/utils/standIns'

/** What the carrier gives for a confirmed number; the number itself is looked up with it. */
export interface CarrierProof {
  accessToken: string
  openid: string
  /** Of the SIM card, as Android names it; elsewhere empty. */
  operatorName: string
}

/** 'otherNumber': the officer wants to sign in with another number. */
type NoProof = 'cancelled' | 'otherNumber' | 'failed' | 'missing'

const refusals: string[] = ['cancelled', 'otherNumber', 'failed', 'missing'] satisfies NoProof[]

/**
 * The carriers' service needs a contract and their own library, which the phone app doesn't have yet. What
 * stands in for it in a browser convinces the local back end only.
 */
export async function isCarrierReady(): Promise<boolean> {
  const set = testAnswer('carrier')
  if (set) return set !== 'missing'
  return !isPhone && (await hasStandIns())
}

/** The stand-in's proof carries the number itself; only the local back end takes it. */
async function proofOf(number: string): Promise<CarrierProof> {
  return { accessToken: 'stand-in', openid: number, operatorName: osName() === 'android' ? '中国移动' : '' }
}

let close: (() => void) | undefined

/** The carrier's own sheet. It stays open while the caller signs in, until `closeCarrier`. */
export async function requestCarrierProof(): Promise<CarrierProof | NoProof> {
  const set = testAnswer('carrier')
  if (set) return refusals.includes(set) ? (set as NoProof) : proofOf(set)
  if (!(await isCarrierReady())) return 'missing'
  const layer = await loadLayer(import('./StandInSheet.vue'))
  if (!layer) return 'cancelled'
  const sheet = showLayer(
    layer,
    { choice: 'cancelled', value: '' },
    {
      title: '本机号码',
      value: '13800000001',
      note: '浏览器没有运营商服务，由此页模拟，号码可修改',
      terms: '我已阅读并同意运营商服务条款并使用本机号码登录',
      choices: [
        { text: '本机号码一键登录', answer: 'confirmed' },
        { text: '切换手机号', answer: 'otherNumber' },
        { text: '模拟取号失败', answer: 'failed' },
      ],
    },
  )
  close = sheet.close
  const { choice, value } = await sheet.answered
  return choice === 'confirmed' ? proofOf(value.trim()) : (choice as NoProof)
}

export function closeCarrierSheet() {
  close?.()
}

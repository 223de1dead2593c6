import { testAnswer } from './answers'
import { isPhone, osName } from './device'
import { loadLayerOrTip, showLayer } from './layer'
import { hasStandIns } from '@/utils/standIns'

/**
 * The carrier's proof that the officer owns his number. With it the back end, or the service that the build names,
 * finds out the number.
 */
export interface CarrierProof {
  accessToken: string
  openid: string
  /** The carrier's name on the SIM card, as Android tells it; empty on an iPhone. */
  operatorName: string
}

/** Why there is no proof. 'otherNumber': the officer wants to sign in with another number. */
type NoProof = 'cancelled' | 'otherNumber' | 'failed' | 'missing'

const reasons: string[] = ['cancelled', 'otherNumber', 'failed', 'missing'] satisfies NoProof[]

/**
 * Whether officers can sign in with the number of their SIM card. The carriers' service needs a contract and their own
 * library, which the phone app doesn't have yet. In a browser a page of ours takes its place, if the back end is the
 * local one and no other machine can reach it: only such a back end accepts the proof of that page.
 */
export async function isCarrierReady(): Promise<boolean> {
  const preset = testAnswer('carrier')
  if (preset) return preset !== 'missing'
  return !isPhone && (await hasStandIns())
}

/** A proof for the local back end, which finds the number itself in `openid`. */
function standInProof(number: string): CarrierProof {
  return { accessToken: 'stand-in', openid: number, operatorName: osName() === 'android' ? '中国移动' : '' }
}

let closeSheet: (() => void) | undefined

/**
 * Asks the officer on the carrier's own sheet to confirm his number. Unless he goes back, the sheet stays open until
 * the caller closes it by `closeCarrierSheet`. So it covers the login page until the login is done.
 */
export async function requestCarrierProof(): Promise<CarrierProof | NoProof> {
  const preset = testAnswer('carrier')
  // A test sets a number, or the reason why there is no proof.
  if (preset) return reasons.includes(preset) ? (preset as NoProof) : standInProof(preset)
  if (!(await isCarrierReady())) return 'missing'
  const layer = await loadLayerOrTip(import('./StandInSheet.vue'))
  // The officer has read that the network failed, so the caller needn't tell him.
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
  closeSheet = sheet.close
  const { choice, value } = await sheet.answered
  return choice === 'confirmed' ? standInProof(value.trim()) : (choice as NoProof)
}

export function closeCarrierSheet() {
  closeSheet?.()
}

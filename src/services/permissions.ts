import {
  askPermission,
  tellIfHttpsOrPrecisionIsMissing,
  GRANTED,
  REFUSED,
  REFUSED_FOR_GOOD,
  type PermissionKind,
} from '@/platform/permission'
import { openPage } from '@/stack'
import { promptActions, promptTypes } from '@/utils/promptTypes'

/** What the officer reads when he has refused a permission for good. */
interface Reason {
  title: string
  why: string
  cancel?: string
}

export const SCAN_REASON: Reason = {
  title: '允许访问相机',
  why: '用于提供扫码功能，允许权限后您可以正常使用该功能。',
  cancel: '不允许',
}

export const DICTATE_REASON: Reason = {
  title: '允许访问麦克风',
  why: '请授权设备麦克风，以便语音录入。',
  cancel: '不允许',
}

function offerSettings({ title, why, cancel = '取消' }: Reason) {
  openPage('components/coverTabbar/index', {
    type: promptTypes.message,
    action: promptActions.openSettings,
    modalTitle: title,
    modalCont: why,
    confirmText: '去设置',
    cancelText: cancel,
  })
}

/**
 * Asks for a permission where it is needed. True doesn't promise that the device works: there may be no camera, for
 * instance. If the officer has refused for good, only the phone's settings can change that, so a prompt offers to open
 * them. Otherwise he is told only what he may not know: that the address isn't HTTPS, or that he allowed a rough
 * location alone.
 */
export async function ensurePermission(kind: PermissionKind, reason: Reason): Promise<boolean> {
  const answer = await askPermission(kind)
  if (answer === REFUSED_FOR_GOOD) offerSettings(reason)
  if (answer === REFUSED) tellIfHttpsOrPrecisionIsMissing(kind)
  return answer === GRANTED
}

import { askPermission, type PermissionKind } from '@/platform/permission'
import { openPage } from '@/stack'

interface Reason {
  title: string
  why: string
}

/** The prompt that leads to the app's settings, where a lasting refusal can be taken back. */
export function askOnOverlay({ title, why }: Reason) {
  openPage('components/coverTabbar/index', {
    type: 1,
    action: 2,
    modalTitle: title,
    modalCont: why,
    confirmText: '去设置',
    cancelText: '取消',
  })
}

/**
 * The one road to a permission: refused for this time ends quietly, refused for good leads to the
 * settings.
 */
export async function ensurePermission(kind: PermissionKind, reason: Reason): Promise<boolean> {
  const answer = await askPermission(kind)
  if (answer === 2) askOnOverlay(reason)
  return answer === 1
}

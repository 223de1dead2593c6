import { onsitePunishApi, type OnsitePunish } from '@/api/onsitePunish'
import type { Envelope } from '@/api/operation'
import { ok } from '@/api/operation'
import { useRecord } from '@/components/useLoads'
import { tipFailure } from '@/services/operations'
import { withLoading } from '@/utils/tipTool'

/** The case whose item is on the screen. */
export const useOnsiteCase = (id: string, came?: (record: OnsitePunish) => unknown) =>
  useRecord(() => onsitePunishApi.detail({ id }), came)

/** Whether what was typed can go into the case as it is stored by now; `shownAs` reads it as the form did. */
export async function meets<R>(
  id: string,
  draft: { meets(theirs: R): Promise<boolean> },
  shownAs: (record: OnsitePunish) => R,
) {
  const reply = await withLoading(onsitePunishApi.detail({ id }))
  if (ok(reply)) return draft.meets(shownAs(reply.data))
  tipFailure(reply, '保存失败')
  return false
}

/** Whether it was saved; if not, the officer knows why. */
export async function keep(request: Promise<Envelope>) {
  const reply = await withLoading(request)
  if (!ok(reply)) tipFailure(reply, '保存失败')
  return ok(reply)
}

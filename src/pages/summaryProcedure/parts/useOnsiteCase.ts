import { onsitePunishApi, type OnsitePunish } from '@/api/onsitePunish'
import type { Envelope } from '@/api/operation'
import { ok } from '@/api/operation'
import { useRecord } from '@/components/useLoads'
import { tipFailure } from '@/services/operations'
import { withLoading } from '@/utils/tipTool'

/** The case whose item is on the screen. */
export const useOnsiteCase = (id: string, came?: (record: OnsitePunish) => unknown) =>
  useRecord(() => onsitePunishApi.detail({ id }), came)

/** Whether it was saved; if not, the officer knows why. */
export async function keep(request: Promise<Envelope>) {
  const reply = await withLoading(request)
  if (!ok(reply)) tipFailure(reply, '保存失败')
  return ok(reply)
}

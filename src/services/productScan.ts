import { ok, type Reply } from '@/api/operation'
import { scanCode } from '@/platform/scanner'
import { tip, withLoading } from '@/utils/tipTool'
import { tipFailure } from './operations'
import { hasRole } from './session'

/** Officers who only try the app out are not offered the scanner. */
export function mayScan() {
  return !hasRole('review_list')
}

/** Reads the code on a product and asks a registry for it; nothing when the scan or the search found none. */
export async function scanProduct<R>(
  find: (code: string) => Promise<Reply<R | null>>,
  nothing = '暂无查询结果',
): Promise<R | undefined> {
  const scanned = await scanCode({ album: true })
  if (typeof scanned === 'string') return undefined
  const reply = await withLoading(find(scanned.result))
  if (!ok(reply)) tipFailure(reply)
  else if (reply.data) return reply.data
  else tip(nothing)
  return undefined
}

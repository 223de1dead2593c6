import { ok, type Reply } from '@/api/operation'
import { scanCode } from '@/platform/scanner'
import { tip, withLoading } from '@/utils/tipTool'
import { tipFailure } from './operations'
import { hasRole } from './session'

/** Whether searches for products offer the scanner. Officers who only try the app out ("review_list") don't get it. */
export function officerMayScan() {
  return !hasRole('review_list')
}

/**
 * Scans the code on a product and looks the product up by `find`. Undefined if the officer scans no code, or if there
 * is no such product, which he is told by `notFoundText`.
 */
export async function scanProduct<R>(
  find: (code: string) => Promise<Reply<R | null>>,
  notFoundText = '暂无查询结果',
): Promise<R | undefined> {
  const scanned = await scanCode({ album: true })
  // A text says why there is no code. The officer knows that from the scanner.
  if (typeof scanned === 'string') return undefined
  const reply = await withLoading(find(scanned.result))
  if (!ok(reply)) tipFailure(reply)
  else if (reply.data) return reply.data
  else tip(notFoundText)
  return undefined
}

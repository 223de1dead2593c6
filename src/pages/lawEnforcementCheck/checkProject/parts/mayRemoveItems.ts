import { checkProductsApi } from '@/api/inspection/products'
import { ok } from '@/api/operation'
import { deleteForGood } from '@/components/dialog/confirmDelete'
import { currentCheck } from '@/services/openCheck'
import { tipFailure } from '@/services/operations'
import { withLoading } from '@/utils/tipTool'
import { unseenFindingLines, loadItemsOrTip } from '../../liveCheck/parts/checkedItems'

async function findingsOf(names: string[]) {
  const { checklistId = '' } = currentCheck() ?? {}
  const products = await checkProductsApi.getProductCheckDirectory({ checklistId })
  if (!ok(products)) return void tipFailure(products, '保存失败')
  const lists = await Promise.all([
    loadItemsOrTip('subject', checklistId, '保存失败'),
    ...products.data.map(({ productId }) => loadItemsOrTip('product', productId, '保存失败')),
  ])
  if (!lists.every((list) => !!list)) return
  // Several products may have the same to tell.
  return [...new Set(unseenFindingLines(lists.flat().filter(({ name }) => names.includes(name))))]
}

/**
 * Whether items can be taken out of the inspection. The catalogue doesn't show what was found about them, so
 * they stay where that can't be had.
 */
export async function mayRemoveItems(names: string[]) {
  const unseen = names.length ? await withLoading(findingsOf(names)) : []
  return !!unseen && (!unseen.length || deleteForGood(undefined, { unseen }))
}

import { checkProductsApi } from '@/api/inspection/products'
import { ok } from '@/api/operation'
import { confirmDeleteForGood } from '@/components/dialog/confirmDelete'
import { currentCheck } from '@/services/openCheck'
import { tipFailure } from '@/services/operations'
import { withLoading } from '@/utils/tipTool'
import { unseenFindingLines, loadItemsOrTip } from '../../liveCheck/parts/checkedItems'

/** What the inspection has found about these items, in lines for the officer. Undefined if it can't be loaded. */
async function loadFindingLines(names: string[]) {
  const { checklistId = '' } = currentCheck() ?? {}
  const products = await checkProductsApi.getProductCheckDirectory({ checklistId })
  if (!ok(products)) return void tipFailure(products, '保存失败')
  const lists = await Promise.all([
    loadItemsOrTip('subject', checklistId, '保存失败'),
    ...products.data.map(({ productId }) => loadItemsOrTip('product', productId, '保存失败')),
  ])
  if (!lists.every((list) => !!list)) return
  const removedItems = lists.flat().filter(({ name }) => names.includes(name))
  // Several products may have the same findings.
  return [...new Set(unseenFindingLines(removedItems))]
}

/**
 * Whether the items may be taken out of the inspection. What was found about them goes with them, and the catalogue
 * doesn't show it. So if anything was found, the officer reads it here and is asked. If it can't be loaded, the items
 * stay.
 */
export async function mayLoseFindings(names: string[]) {
  if (!names.length) return true
  const unseen = await withLoading(loadFindingLines(names))
  if (!unseen) return false
  // Only asks. The caller removes the items when he saves the choice.
  return unseen.length === 0 || confirmDeleteForGood(undefined, { unseen })
}

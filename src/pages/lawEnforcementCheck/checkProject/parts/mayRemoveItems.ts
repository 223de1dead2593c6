import { checkProductsApi } from '@/api/inspection/products'
import { ok } from '@/api/operation'
import { confirmDeleteForGood } from '@/components/dialog/confirmDelete'
import { currentCheck } from '@/services/openCheck'
import { tipFailure } from '@/services/operations'
import { withLoading } from '@/utils/tipTool'
import { unseenAnswerLines, loadItemsOrTip } from '../../liveCheck/parts/checkedItems'

/** The officer is about to save his choice of items. If their answers can't be loaded, it isn't saved. */
const FAILURE = '保存失败'

/** What was answered and photographed for these items, in lines for the officer. Undefined if it can't be loaded. */
async function loadAnswerLines(names: string[]) {
  const { checklistId = '' } = currentCheck() ?? {}
  const products = await checkProductsApi.getProductCheckDirectory({ checklistId })
  if (!ok(products)) return void tipFailure(products, FAILURE)
  const lists = await Promise.all([
    loadItemsOrTip('subject', checklistId, FAILURE),
    ...products.data.map(({ productId }) => loadItemsOrTip('product', productId, FAILURE)),
  ])
  if (!lists.every((list) => !!list)) return
  const removedItems = lists.flat().filter(({ name }) => names.includes(name))
  // Several products may have the same findings.
  return [...new Set(unseenAnswerLines(removedItems))]
}

/**
 * Whether the items may be taken out of the inspection. Their answers and photos then no longer count, and the pages
 * where the officer unticks items show neither. So he reads here what would be lost, and is asked. If that can't be
 * loaded, the items stay.
 */
export async function mayRemoveItems(names: string[]) {
  if (!names.length) return true
  const unseen = await withLoading(loadAnswerLines(names))
  if (!unseen) return false
  // Without a request, `confirmDeleteForGood` only asks. The caller removes the items when he saves the choice.
  return unseen.length === 0 || confirmDeleteForGood(undefined, { unseen })
}

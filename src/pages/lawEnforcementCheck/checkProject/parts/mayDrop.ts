import { checkProductsApi } from '@/api/inspection/products'
import { ok } from '@/api/operation'
import { deleteForGood } from '@/components/dialog/confirmDelete'
import { checkInHand } from '@/services/openCheck'
import { withLoading } from '@/utils/tipTool'
import { findingsIn, itemsNow } from '../../liveCheck/parts/checkedItems'

async function findingsOf(names: string[]) {
  const { checklistId = '' } = checkInHand() ?? {}
  const products = await checkProductsApi.getProductCheckDirectory({ checklistId })
  const lists = await Promise.all([
    itemsNow('subject', checklistId),
    ...(ok(products) ? products.data : []).map(({ productId }) => itemsNow('product', productId)),
  ])
  // Several products may have the same to tell.
  return [...new Set(findingsIn(lists.flat().filter(({ name }) => names.includes(name))))]
}

/** Whether items can be taken out of the inspection. The catalogue doesn't show what was found about them. */
export async function mayDrop(names: string[]) {
  const unseen = names.length ? await withLoading(findingsOf(names)) : []
  return !unseen.length || deleteForGood(undefined, { unseen })
}

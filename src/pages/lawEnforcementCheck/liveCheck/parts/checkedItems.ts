import { mapReply, ok, type Envelope, type Reply } from '@/api/operation'
import { siteCheckApi, type ItemAnswer, type ProductItem, type SubjectItem } from '@/api/inspection/siteCheck'
import { answerMissingInList } from '@/services/itemAnswers'
import type { ItemKindName } from '@/services/itemPhotos'
import { tipFailure } from '@/services/operations'

/** An item to check, of the party or of a product alike, as the screens show it. */
export interface ItemToCheck extends ItemAnswer {
  id: string
  name: string
  hasPhotos: boolean
}
export interface ItemGroup {
  name: string
  items: ItemToCheck[]
}

/** What differs between the items of the inspected party (`subject`) and those of a product (`product`). */
interface ItemKind {
  /** `ownerId`: the id of the inspection for items of the party, or of the product for its items. */
  load(ownerId: string): Promise<Reply<ItemGroup[]>>
  remove(itemId: string): Promise<Envelope>
}

const itemOf = (id: string, item: SubjectItem | ProductItem): ItemToCheck => ({
  id,
  name: item.thirdCategoryName,
  hasPhotos: item.inspPhotoList.length > 0,
  isChecked: item.isChecked,
  // Some back ends send nothing until the item is answered.
  isIllegal: item.isIllegal || '0',
})

/**
 * The reply with its groups as the screens show them. Call this as soon as the request is sent: the time of the call
 * (`listTime`) decides which of the officer's answers the list may still lack.
 */
function toItemGroups<G extends { lawTypeClassify: string }>(
  loading: Promise<Reply<G[]>>,
  itemsOf: (group: G) => ItemToCheck[],
): Promise<Reply<ItemGroup[]>> {
  const listTime = performance.now()
  /** The officer sees his own answer, even if the back end didn't have it yet when it made the list. */
  function withOwnAnswer(item: ItemToCheck): ItemToCheck {
    const { isChecked, isIllegal } = answerMissingInList(item.id, listTime) ?? item
    return { ...item, isChecked, isIllegal }
  }
  return mapReply(loading, (groups) =>
    groups.map((group) => ({ name: group.lawTypeClassify, items: itemsOf(group).map(withOwnAnswer) })),
  )
}

/** The message when the item that the officer has chosen or looked at isn't in the inspection any more. */
export const ITEM_DELETED = '所选检查项目已删除'

function answerTexts({ isChecked, isIllegal, hasPhotos }: ItemToCheck) {
  const texts: string[] = []
  if (isIllegal === '1') texts.push('存在违法行为')
  else if (isChecked === '1') texts.push('暂无违法行为')
  if (hasPhotos) texts.push('已拍照记录')
  return texts
}

/**
 * What was answered and photographed for the items, a line for each, for the officer to read before they are deleted.
 * When a single item is deleted, `shownItem` is that item as his screen shows it. The line then names only what a
 * colleague has added since.
 */
export function unseenAnswerLines(items: ItemToCheck[], shownItem?: ItemToCheck) {
  const seenTexts = shownItem ? answerTexts(shownItem) : []
  return items.flatMap((item) => {
    const unseenTexts = answerTexts(item).filter((text) => !seenTexts.includes(text))
    return unseenTexts.length ? `${item.name}：${unseenTexts.join('、')}` : []
  })
}

export const itemKinds: Record<ItemKindName, ItemKind> = {
  subject: {
    load: (checklistId) =>
      toItemGroups(siteCheckApi.getMainCheckList({ checklistId }), ({ inspRecordList }) =>
        inspRecordList.map((item) => itemOf(item.recordId, item)),
      ),
    remove: (recordId) => siteCheckApi.delMainCheckDirectory({ recordId }),
  },
  product: {
    load: (productId) =>
      toItemGroups(siteCheckApi.getProductCheckList({ productId }), ({ inspProductRecordList }) =>
        inspProductRecordList.map((item) => itemOf(item.productRecordId, item)),
      ),
    remove: (productRecordId) => siteCheckApi.delProductCheckDirectoryAll({ productRecordId }),
  },
}

/** All items as they are by now. If they don't come, tells the officer the `failure` and answers undefined. */
export async function loadItemsOrTip(kind: ItemKindName, ownerId: string, failure: string) {
  const reply = await itemKinds[kind].load(ownerId)
  if (!ok(reply)) return void tipFailure(reply, failure)
  return reply.data.flatMap(({ items }) => items)
}

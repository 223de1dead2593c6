import { ok, type Envelope, type Reply } from '@/api/operation'
import type { InspType } from '@/api/inspection/items'
import { siteCheckApi, type ItemAnswer, type ProductItem, type SubjectItem } from '@/api/inspection/siteCheck'
import { waitingAnswers } from '@/services/itemAnswers'
import type { ItemKindName } from '@/services/itemPhotos'
import { tipFailure } from '@/services/operations'

/** An item in its walk and its directory, whoever it is about. */
export interface WalkedItem extends ItemAnswer {
  id: string
  name: string
  hasPhotos: boolean
}
export interface ItemGroup {
  name: string
  items: WalkedItem[]
}

/** The items of the inspected party, and those of one product of it, by what differs. */
interface ItemKind {
  inspType: InspType
  /** `of`: the inspection, or its product. */
  load(of: string): Promise<Reply<ItemGroup[]>>
  remove(id: string): Promise<Envelope>
}

function itemOf(id: string, { thirdCategoryName, inspPhotoList, ...answer }: SubjectItem | ProductItem) {
  const waiting = waitingAnswers().find((one) => one.id === id)
  const { isChecked, isIllegal } = waiting ?? answer
  return {
    id,
    name: thirdCategoryName,
    hasPhotos: inspPhotoList.length > 0,
    isChecked,
    // Some back ends send nothing until the item is answered.
    isIllegal: isIllegal || '0',
  }
}

async function groups<G extends { lawTypeClassify: string }>(
  reply: Promise<Reply<G[]>>,
  itemsOf: (group: G) => WalkedItem[],
): Promise<Reply<ItemGroup[]>> {
  const answered = await reply
  if (!ok(answered)) return { ...answered, data: undefined }
  const data = answered.data.map((group) => ({ name: group.lawTypeClassify, items: itemsOf(group) }))
  return { ...answered, data }
}

const found = ({ isChecked, isIllegal, hasPhotos }: WalkedItem) => [
  ...(isIllegal === '1' ? ['存在违法行为'] : isChecked === '1' ? ['暂无违法行为'] : []),
  ...(hasPhotos ? ['已拍照记录'] : []),
]

/** What was found about items, line by line, but for what the officer has seen of one. */
export const unseenFindingLines = (items: WalkedItem[], seen?: WalkedItem) =>
  items.flatMap((item) => {
    const known = seen ? found(seen) : []
    const news = found(item).filter((one) => !known.includes(one))
    return news.length ? `${item.name}：${news.join('、')}` : []
  })

export const itemKinds: Record<ItemKindName, ItemKind> = {
  subject: {
    inspType: '1',
    load: (checklistId) =>
      groups(siteCheckApi.getMainCheckList({ checklistId }), ({ inspRecordList }) =>
        inspRecordList.map((item) => itemOf(item.recordId, item)),
      ),
    remove: (recordId) => siteCheckApi.delMainCheckDirectory({ recordId }),
  },
  product: {
    inspType: '2',
    load: (productId) =>
      groups(siteCheckApi.getProductCheckList({ productId }), ({ inspProductRecordList }) =>
        inspProductRecordList.map((item) => itemOf(item.productRecordId, item)),
      ),
    remove: (productRecordId) => siteCheckApi.delProductCheckDirectoryAll({ productRecordId }),
  },
}

/** As they stand by now; undefined, and told, when that can't be had. */
export async function loadItemsOrTip(kind: ItemKindName, of: string, failure: string) {
  const reply = await itemKinds[kind].load(of)
  if (!ok(reply)) return void tipFailure(reply, failure)
  return reply.data.flatMap(({ items }) => items)
}

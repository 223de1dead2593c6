import { siteCheckApi, type TimedAnswer, type ItemAnswer } from '@/api/inspection/siteCheck'
import { answer, refuse } from '../../server/answer'
import { grouped } from '../../server/grouped'
import { areFileStoreAddresses } from '../../server/files'
import { keepFirstAnswer } from '../../server/transaction'
import type { Account } from '../accounts'
import { noteStartOfInspection, requireCheck, requireCheckToChange } from './inspections'
import {
  actOf,
  headingOf,
  items,
  itemsOf,
  photos,
  photosOf,
  products,
  productsOf,
  removeItem,
  removePhoto,
  partyItems,
  type StoredItem,
} from './records'

/** Whether all items of a product are checked, or the officer said that he is done with it. */
export function isProductChecked(productId: string, checklistId: string) {
  if (products.get(productId)?.finished) return true
  const itemsOfProduct = itemsOf(checklistId, productId)
  return itemsOfProduct.length > 0 && itemsOfProduct.every((item) => item.isChecked === '1')
}

const count = (rows: ItemAnswer[], field: 'isChecked' | 'isIllegal') =>
  rows.filter((one) => one[field] === '1').length

answer(siteCheckApi.getLiveCheckList, ({ params: { checklistId }, user }) => {
  requireCheck(checklistId, user)
  const itemsOfParty = partyItems(checklistId)
  const mainCheckedCount = count(itemsOfParty, 'isChecked')
  const allProducts = productsOf(checklistId)
  const productCheckedCount = allProducts.filter(({ id }) => isProductChecked(id, checklistId)).length
  const illegalProducts = allProducts.filter(({ id }) => count(itemsOf(checklistId, id), 'isIllegal') > 0)
  return {
    mainCheckItemTotalCount: itemsOfParty.length,
    mainCheckedCount,
    mainUncheckedCount: itemsOfParty.length - mainCheckedCount,
    mainCheckIllegalCount: count(itemsOfParty, 'isIllegal'),
    productCheckTotalCount: allProducts.length,
    productCheckedCount,
    productUnCheckedCount: allProducts.length - productCheckedCount,
    productCheckIllegalCount: illegalProducts.length,
  }
})

const shownItem = (item: StoredItem) => ({
  isChecked: item.isChecked,
  isIllegal: item.isIllegal,
  thirdCategoryName: actOf(item).name,
  inspPhotoList: photosOf(item.id).map(({ id }) => ({ photoId: id })),
})

answer(siteCheckApi.getMainCheckList, ({ params, user }) => {
  requireCheck(params.checklistId, user)
  return grouped(partyItems(params.checklistId), headingOf).map(([lawTypeClassify, itemsOfGroup]) => ({
    lawTypeClassify,
    inspRecordList: itemsOfGroup.map((item) => ({ ...shownItem(item), recordId: item.id })),
  }))
})
answer(siteCheckApi.getProductCheckList, ({ params: { productId }, user }) => {
  const { checklistId } = products.get(productId) ?? refuse('产品不存在')
  requireCheck(checklistId, user)
  return grouped(itemsOf(checklistId, productId), headingOf).map(([lawTypeClassify, itemsOfGroup]) => ({
    lawTypeClassify,
    inspProductRecordList: itemsOfGroup.map((item) => ({
      ...shownItem(item),
      productRecordId: item.id,
      productId,
    })),
  }))
})

/** Ends the operation unless the officer may change the item. */
function requireItemToChange(id: string | undefined, user: Account) {
  const item = items.get(id)
  // A colleague may have taken the item out of the inspection. Nobody would see what is saved in it now.
  if (!item || item.dropped) refuse('检查项目不存在')
  requireCheckToChange(item.checklistId, user)
  return item
}

function saveAnswer(id: string, sent: TimedAnswer, user: Account) {
  // A phone that got no reply sends the officer's answer again by itself. That mustn't undo what a colleague has
  // corrected meanwhile.
  keepFirstAnswer()
  const item = requireItemToChange(id, user)
  const isIllegal = sent.isIllegal === '1' ? '1' : '0'
  // An item that is illegal has been checked, whatever was sent.
  const isChecked = isIllegal === '1' || sent.isChecked === '1' ? '1' : '0'
  if (item.isChecked === isChecked && item.isIllegal === isIllegal) return item
  // This must come before the save: an inspection with an answer counts as begun, and if no start is noted by then, it
  // never gets one. A start that is noted is moved back if this answer was given earlier.
  noteStartOfInspection(item.checklistId, sent.answerTime)
  return items.save({ id, isChecked, isIllegal })
}

answer(siteCheckApi.saveMainItemRecord, ({ params, user }) => {
  saveAnswer(params.recordId, params, user)
})
answer(siteCheckApi.saveProductItemRecord, ({ params, user }) => {
  const { productId } = saveAnswer(params.productRecordId, params, user)
  if (params.isComplete) products.save({ id: productId, finished: true })
})

answer(siteCheckApi.delMainCheckDirectory, ({ params, user }) =>
  removeItem(requireItemToChange(params.recordId, user)),
)
/** Removes one item of a product, in spite of the operation's name. */
answer(siteCheckApi.delProductCheckDirectoryAll, ({ params, user }) =>
  removeItem(requireItemToChange(params.productRecordId, user)),
)

const PHOTO_FOLDER = 'agri-law-server/insp/photos'

answer(siteCheckApi.saveMainImg, ({ params, user }) => {
  const item = requireItemToChange(params.recordId || params.productRecordId, user)
  if (!params.photoImage || !areFileStoreAddresses(params.photoImage, PHOTO_FOLDER)) refuse('照片不存在')
  // The phone sends a photo again if it got no answer.
  const storedPhoto = photosOf(item.id).find((photo) => photo.photoImage === params.photoImage)
  if (storedPhoto) return storedPhoto.id
  // This must come before the save, because an inspection with a photo counts as begun.
  noteStartOfInspection(item.checklistId, params.photoDate)
  return photos.save({ ...params, checklistId: item.checklistId, itemId: item.id }).id
})
answer(siteCheckApi.getMainItemPicList, ({ params, user }) => {
  const item = items.get(params.recordId || params.productRecordId) ?? refuse('检查项目不存在')
  requireCheck(item.checklistId, user)
  return photosOf(item.id).map(({ id, itemId: _, ...photo }) => ({ ...photo, photoId: id }))
})
answer(siteCheckApi.delMainImg, ({ params, user }) => {
  const photo = photos.get(params.photoId) ?? refuse('照片不存在')
  requireCheckToChange(photo.checklistId, user)
  removePhoto(photo)
})

import { siteCheckApi, type GivenAnswer, type ItemAnswer } from '@/api/inspection/siteCheck'
import { answer, refuse } from '../../server/answer'
import { grouped } from '../../server/grouped'
import { areStoredFiles } from '../../server/files'
import type { Account } from '../accounts'
import { noteInspectionTime, readCheck, readCheckToChange } from './inspections'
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
  subjectItems,
  type StoredItem,
} from './records'

/** Looked at, or declared done with. */
export const isProductChecked = (productId: string, checklistId: string) => {
  const own = itemsOf(checklistId, productId)
  return !!products.get(productId)?.finished || (own.length > 0 && own.every((one) => one.isChecked === '1'))
}

const count = (rows: ItemAnswer[], field: keyof ItemAnswer) => rows.filter((one) => one[field] === '1').length

answer(siteCheckApi.getLiveCheckList, ({ params: { checklistId }, user }) => {
  readCheck(checklistId, user)
  const subject = subjectItems(checklistId)
  const mainCheckedCount = count(subject, 'isChecked')
  const own = productsOf(checklistId)
  const checked = own.filter((one) => isProductChecked(one.id, checklistId)).length
  return {
    mainCheckItemTotalCount: subject.length,
    mainCheckedCount,
    mainUncheckedCount: subject.length - mainCheckedCount,
    mainCheckIllegalCount: count(subject, 'isIllegal'),
    productCheckTotalCount: own.length,
    productCheckedCount: checked,
    productUnCheckedCount: own.length - checked,
    productCheckIllegalCount: own.filter((one) => count(itemsOf(checklistId, one.id), 'isIllegal')).length,
  }
})

const shown = (item: StoredItem) => ({
  isChecked: item.isChecked,
  isIllegal: item.isIllegal,
  thirdCategoryName: actOf(item).name,
  inspPhotoList: photosOf(item.id).map(({ id }) => ({ photoId: id })),
})

answer(siteCheckApi.getMainCheckList, ({ params, user }) => {
  readCheck(params.checklistId, user)
  return grouped(subjectItems(params.checklistId), headingOf).map(([lawTypeClassify, own]) => ({
    lawTypeClassify,
    inspRecordList: own.map((item) => ({ ...shown(item), recordId: item.id })),
  }))
})
answer(siteCheckApi.getProductCheckList, ({ params: { productId }, user }) => {
  const { checklistId } = products.get(productId) ?? refuse('产品不存在')
  readCheck(checklistId, user)
  return grouped(itemsOf(checklistId, productId), headingOf).map(([lawTypeClassify, own]) => ({
    lawTypeClassify,
    inspProductRecordList: own.map((item) => ({ ...shown(item), productRecordId: item.id, productId })),
  }))
})

function changeItem(id: string | undefined, user: Account) {
  const item = items.get(id)
  // What a colleague has taken out of the inspection would keep a finding that nobody reads.
  if (!item || item.dropped) refuse('检查项目不存在')
  readCheckToChange(item.checklistId, user)
  return item
}

function save(id: string, sent: GivenAnswer, user: Account) {
  const item = changeItem(id, user)
  const isIllegal = sent.isIllegal === '1' ? '1' : '0'
  // What was found illegal was looked at.
  const isChecked = isIllegal === '1' || sent.isChecked === '1' ? '1' : '0'
  if (item.isChecked === isChecked && item.isIllegal === isIllegal) return item
  noteInspectionTime(item.checklistId, sent.answerTime)
  return items.save({ id, isChecked, isIllegal })
}

answer(siteCheckApi.saveMainItemRecord, ({ params, user }) => void save(params.recordId, params, user))
answer(siteCheckApi.saveProductItemRecord, ({ params, user }) => {
  const { productId } = save(params.productRecordId, params, user)
  if (params.isComplete) products.save({ id: productId, finished: true })
})

const remove = (id: string, user: Account) => removeItem(changeItem(id, user))
answer(siteCheckApi.delMainCheckDirectory, ({ params, user }) => remove(params.recordId, user))
answer(siteCheckApi.delProductCheckDirectoryAll, ({ params, user }) => remove(params.productRecordId, user))

const FOLDER = 'agri-law-server/insp/photos'

answer(siteCheckApi.saveMainImg, ({ params, user }) => {
  const item = changeItem(params.recordId || params.productRecordId, user)
  if (!params.photoImage || !areStoredFiles(params.photoImage, FOLDER)) refuse('照片不存在')
  const known = photosOf(item.id).find((one) => one.photoImage === params.photoImage)
  if (known) return known.id
  noteInspectionTime(item.checklistId, params.photoDate)
  return photos.save({ ...params, checklistId: item.checklistId, itemId: item.id }).id
})
answer(siteCheckApi.getMainItemPicList, ({ params, user }) => {
  const item = items.get(params.recordId || params.productRecordId) ?? refuse('检查项目不存在')
  readCheck(item.checklistId, user)
  return photosOf(item.id).map(({ id, itemId: _, ...photo }) => ({ ...photo, photoId: id }))
})
answer(siteCheckApi.delMainImg, ({ params, user }) => {
  const photo = photos.get(params.photoId) ?? refuse('照片不存在')
  readCheckToChange(photo.checklistId, user)
  removePhoto(photo)
})

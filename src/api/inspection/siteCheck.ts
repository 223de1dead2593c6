import { get, getToChange, post } from '../operation'
import { LAW_PATH } from '../paths'
import type { InspType } from './items'

type Flag = '0' | '1'

/** What is answered on site about one item. */
export interface ItemAnswer {
  isChecked: Flag
  isIllegal: Flag
}

export interface TimedAnswer extends ItemAnswer {
  /**
   * When the officer gave the answer, such as "2026-5-3 9:5:0". Without a network the answer is sent later, so the back
   * end can't tell by itself. If he changes the answer before it is sent, the time of the first one stays. Other back
   * ends ignore this field.
   */
  answerTime?: string
}

/** An item of the party itself has a `recordId`, one of a product a `productRecordId`. */
interface Item extends ItemAnswer {
  /** What the inspector looks for. */
  thirdCategoryName: string
  inspPhotoList: { photoId: string }[]
}
export type SubjectItem = Item & { recordId: string }
export type ProductItem = Item & { productRecordId: string; productId: string }

/** `main…` counts the items of the party itself. `product…` counts products, not their items. */
export interface SiteCounts {
  mainCheckItemTotalCount: number
  mainCheckedCount: number
  mainUncheckedCount: number
  mainCheckIllegalCount: number
  productCheckTotalCount: number
  productCheckedCount: number
  productUnCheckedCount: number
  productCheckIllegalCount: number
}

export interface InspPhoto {
  checklistId: string
  /** For an item of the party itself. `productRecordId` is then empty. */
  recordId?: string
  productRecordId: string
  inspType: InspType
  photoPerson: string
  /** Written like `answerTime`; empty if a picture from the album doesn't tell. */
  photoDate: string
  photoPlace: string
  /** The name of the item. */
  inspDesc: string
  photoDesc: string
  photoImage: string
  lng: number | string
  lat: number | string
}

export interface PhotoQuery {
  recordId?: string
  productRecordId: string
  inspType: InspType
}

const CHECK = LAW_PATH + '/app/insp/checklist/'

export const siteCheckApi = {
  getLiveCheckList: get<{ checklistId: string }, SiteCounts>(CHECK + 'inspHomePage'),
  getMainCheckList: get<
    { checklistId: string },
    { lawTypeClassify: string; inspRecordList: SubjectItem[] }[]
  >(CHECK + 'selectInspRecordList'),
  saveMainItemRecord: post<{ recordId: string } & TimedAnswer, void>(CHECK + 'saveInspRecord'),
  /** Removes one item of the party. */
  delMainCheckDirectory: getToChange<{ recordId: string }, void>(CHECK + 'removeInspRecord'),
  getProductCheckList: get<
    { productId: string },
    { lawTypeClassify: string; inspProductRecordList: ProductItem[] }[]
  >(CHECK + 'selectInspProductRecordList'),
  /** `isComplete` 1: the officer is done with the product. */
  saveProductItemRecord: post<{ productRecordId: string; isComplete: number } & TimedAnswer, void>(
    CHECK + 'saveInspProductRecord',
  ),
  /** Removes one item of a product, in spite of the operation's name. */
  delProductCheckDirectoryAll: getToChange<{ productRecordId: string }, void>(
    CHECK + 'removeInspProductRecord',
  ),
  /** Adds a photo to an item of the party or of a product. Some back ends answer the photo's id. */
  saveMainImg: post<InspPhoto, string | undefined>(CHECK + 'saveInspPhoto'),
  getMainItemPicList: post<PhotoQuery, { photoId: string; photoImage: string }[]>(CHECK + 'photoList'),
  delMainImg: getToChange<{ photoId: string }, void>(CHECK + 'deleteInspPhoto'),
}

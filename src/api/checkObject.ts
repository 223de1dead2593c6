import { get, post, type Page, type PageQuery } from './operation'
import { LAW_PATH } from './paths'

/** A party that is inspected or investigated. `enterpriseNature` says which half of it is filled. */
export interface CheckObjectRecord {
  checkObjectsDirectoryId: string
  /** 1 a person or a person's business, 2 a unit. */
  enterpriseNature: number
  personName: string
  personCreditCode: string
  personUsername: string
  /** "1" male, "2" female. */
  personSex: string
  personNation: string
  personBirthday: string
  personIdcard: string
  personWork: string
  personAddress: string
  personMobile: string
  unitName: string
  unitCreditCode: string
  unitLegalPerson: string
  unitMobile: string
  unitAddress: string
  /** Kinds of business: codes when sent, their names when answered. */
  enterpriseType: string
  enterpriseTypeCode: string
  /** Under which law types it is supervised: codes when sent, their names when answered. */
  supervisesType: string
  supervisesTypeCode: string
  area: string
  areaDesc: string
  areaDTO?: { code: string; fullname: string }
  /** 1 to 5 stars. */
  creditLevel: number
  /** Its place on the red or black list, if it has one. */
  redBlackListId?: string
  listTime?: string
  /** It has been inspected. */
  isExistCheck?: boolean
  /** In kilometres, when the request said where the phone is. */
  distance?: number
}

export interface CheckObjectQuery extends PageQuery {
  areaId?: string
  supervisesType?: string
  searchKey?: string
  lng?: number | ''
  lat?: number | ''
  status?: number
  isList?: number
}

export interface LedgerQuery extends PageQuery {
  creditCode: string
  /** First and last day, YYYY-MM-DD; empty for no range. */
  begin: string
  end: string
  searchKey?: string
}

/** What an object bought, sold or has in stock. */
export interface CheckObjectLedgerRow {
  id: string
  supplierName?: string
  clientPerson?: string
  goodsName: string
  goodsSpecification: string
  goodsNumber: number
  buyTime?: string
  saleTime?: string
  createTime?: string
}

const OBJECTS = LAW_PATH + '/app/check/objects/'
export const checkObjectsApi = {
  list: get<CheckObjectQuery, Page<CheckObjectRecord>>(OBJECTS + 'list', {
    history: 'CheckObjectsDirectory',
  }),
  link: get<{ searchKey: string }, { label: string }[]>(OBJECTS + 'link'),
  getById: get<{ checkObjectsDirectoryId: string }, CheckObjectRecord>(OBJECTS + 'getById'),
  listBuyOrder: get<LedgerQuery, Page<CheckObjectLedgerRow>>(OBJECTS + 'listBuyOrder'),
  listSaleOrder: get<LedgerQuery, Page<CheckObjectLedgerRow>>(OBJECTS + 'listSaleOrder'),
  listWarehouse: get<LedgerQuery, Page<CheckObjectLedgerRow>>(OBJECTS + 'listWarehouse'),
  save: post<Partial<CheckObjectRecord>, { checkObjectsDirectoryId: string }>(OBJECTS + 'save'),
}

/** An officer in the directory of inspectors. */
export interface CheckPersonRecord {
  userId: string
  name: string
  lawNumber: string
  mobile: string
  companyName: string
  businessSpecialityDesc: string
}

const PERSONS = LAW_PATH + '/app/checkPerson/'
export const checkPersonApi = {
  list: get<PageQuery & { areaId?: string; searchKey?: string }, Page<CheckPersonRecord>>(
    PERSONS + 'appList',
    { history: 'checkPersonSearchHistory' },
  ),
  link: get<{ searchKey: string }, { label: string }[]>(PERSONS + 'link'),
}

import type { Suggestion } from './common'
import type { PartyHalves } from '@/rules/checkObject'
import { get, post, type Page, type PageQuery } from './operation'
import { LAW_PATH } from './paths'

/**
 * A party that is inspected or investigated. It has fields for a person and fields for a unit: `enterpriseNature` says
 * which of them count.
 */
export interface CheckObjectRecord extends PartyHalves {
  checkObjectsDirectoryId: string
  /** 1 a person or a person's business, 2 a unit. */
  enterpriseNature: number
  /** Kinds of business, and under which law types it is supervised: their names. */
  enterpriseType: string
  supervisesType: string
  /** The id of its area. */
  area: string
  /** In stars, up to 5. Half stars count, too. */
  creditLevel?: number
  /** Since when it is on the red or black list. */
  listTime?: string
  /** In kilometres, when the request said where the phone is. */
  distance?: number
}

/** A party with all that the directory knows of it. */
export interface CheckObjectDetail extends CheckObjectRecord {
  enterpriseTypeCode: string
  supervisesTypeCode: string
  areaDTO?: { code: string; fullname: string }
  /** The photo of the card that it was read from. */
  litigantFilePath?: string
  /** The id of its entry on the red or black list, if it has one. */
  redBlackListId?: string
  /** It has been inspected. */
  isExistCheck?: boolean
}

/** A case that begins with a party of the directory may bring these codes beside the party's names. */
export type DirectoryCodes = Partial<
  Pick<CheckObjectDetail, 'checkObjectsDirectoryId' | 'supervisesTypeCode' | 'enterpriseTypeCode'>
>

/** A party as it is saved: its kinds of business and its law types are codes, joined by ",". */
export interface CheckObjectDraft extends Omit<CheckObjectRecord, 'listTime' | 'distance' | 'creditLevel'> {
  /** The same codes as `supervisesType`. */
  supervisesTypeCode: string
  /** The short names of these law types. The app sends them for a unit only. */
  supervisesTypeNames?: string
  areaDesc: string
  creditLevel: number
}

interface CheckObjectQuery extends PageQuery {
  areaId?: string
  /** The code of a law type. */
  supervisesType?: string
  searchKey?: string
  lng?: number | ''
  lat?: number | ''
  /** 1 is sent by the pages of the directory. The local back end ignores it. */
  status?: number
  /** 1 is sent where an object is chosen for the red or black list. The local back end ignores it. */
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
  link: get<{ searchKey: string }, Suggestion[]>(OBJECTS + 'link'),
  getById: get<{ checkObjectsDirectoryId: string }, CheckObjectDetail>(OBJECTS + 'getById'),
  /** What the party has bought, and with the next two operations what it has sold and what it has in stock. */
  listBuyOrder: get<LedgerQuery, Page<CheckObjectLedgerRow>>(OBJECTS + 'listBuyOrder'),
  listSaleOrder: get<LedgerQuery, Page<CheckObjectLedgerRow>>(OBJECTS + 'listSaleOrder'),
  listWarehouse: get<LedgerQuery, Page<CheckObjectLedgerRow>>(OBJECTS + 'listWarehouse'),
  /** Adds an object to the directory, or changes one. After a change the answer may be empty. */
  save: post<CheckObjectDraft, { checkObjectsDirectoryId: string; supervisesId?: string } | undefined>(
    OBJECTS + 'save',
  ),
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
  /** The officers of all units if `areaId` is "root". Without an area, only those of the officer's own unit. */
  list: get<PageQuery & { areaId?: string; searchKey?: string }, Page<CheckPersonRecord>>(
    PERSONS + 'appList',
    { history: 'checkPersonSearchHistory' },
  ),
  link: get<{ searchKey: string }, Suggestion[]>(PERSONS + 'link'),
}

import type { PartyHalves } from '@/rules/checkObject'
import { delForm, get, getToChange, post, type Page, type PageQuery } from '../operation'
import { LAW_PATH } from '../paths'
import type { CaseProduct } from '../product'

/** An officer as cases and documents write him down. */
export interface LawPerson {
  userId: string
  userName: string
  /** The number of his law-enforcement certificate. */
  lawNumber: string
  /** 1: he made the document, or has edited it. */
  isCreateUser?: number
  /** The same id and name; some records have them under these names. */
  lawUserId?: string
  lawUserName?: string
}

/** The party of a case. `enterpriseNature` says whether its fields for a person or those for a unit count. */
export interface CaseParty extends PartyHalves {
  /** 1 a person or a person's business, 2 a unit. */
  enterpriseNature: number
  /** The party's entry in the directory. Empty if it has none, or one that the officer's unit doesn't look after. */
  objectDirectoryId: string
  supervisesType: string
  enterpriseType: string
  area: string
  creditLevel: number
  /** The photo of the card that the party was read from. */
  litigantFilePath: string
}

/** An act with the class to which it belongs. */
export interface CaseAct {
  lawEhaviorId: string
  lawEhaviorName: string
  classifyId: string
  classifyName: string
}

/** A class of acts within a law type. */
export interface ActClass {
  lawEhaviorClassifyId: string
  classifyName: string
}

/** The basic record of an investigation; the open case is one of these. */
export interface CaseRecord extends CaseParty {
  /** The id of this record. Nearly all operations name the case by `gpId` instead. */
  id: string
  gpId: string
  caseName: string
  /** The case's name once more. */
  lawName: string
  /** The party's name. */
  objectName: string
  lawTypeCode: string
  /** The short name of the law type, and the full one. */
  lawType: string
  lawTypeName: string
  /** The ids of the case's illegal acts, joined by ",". */
  lawEhaviorId: string
  /** The names of the same acts, joined by ",". */
  lawEhaviors: string
  productNames: string
  userList: LawPerson[]
  lawUserNameStr: string
  /** Both hold the same products. */
  productList: CaseProduct[]
  productVOList: CaseProduct[]
  ehaviorList: CaseAct[]
  /** The inspection that it came from. */
  checklistId: string
  /** 1, or missing: the officer may change the case. With any other value he can only read it. */
  showUpdate?: number
}

/**
 * A change of the case with these `gpId` and `id`; without the two ids a new case begins. `lawTypeCode` is always sent,
 * but changes only together with `lawType`: the case then loses its acts, its products and its name. Other fields that
 * aren't sent stay as they are, and only `updateCaseName` changes the name.
 */
export type CaseChange = Partial<
  Omit<CaseRecord, 'productVOList'> & {
    productVOList: Partial<CaseProduct>[]
    /** The officers of the inspection that the case comes from. */
    personVOList: LawPerson[]
    /** The task of a work plan for which the case is begun. */
    workPlanId: string
    taskAssignId: string
  }
>

export interface CaseRow {
  id: string
  caseName: string
  createTime: string
  createById: string
  /** True: the list doesn't offer to delete this case. */
  disabled?: boolean
}

/** Which case a record belongs to: an investigation (`gpId`) or a fine on the spot. The other id is empty. */
export interface CaseReference {
  gpId?: string
  simpleProcedureId?: string
  /** Some operations name a fine on the spot by this id. Everywhere else it is empty. */
  onsitePunishId?: string
}

const CASE = LAW_PATH + '/app/general/gp/gp/'
const BASIC = LAW_PATH + '/app/general/gp/gpBasic/'
const PRODUCT = LAW_PATH + '/app/general/gp/gpBasicProduct/'

export const proofCaseApi = {
  gpProofList: get<PageQuery & { searchKey?: string; checklistId?: string }, Page<CaseRow>>(
    CASE + 'appList',
    { history: 'gpProof' },
  ),
  /**
   * If a case has approval sheets, the back end refuses. With `verifyElseWrit` 0 it doesn't refuse, but keeps the case
   * with its approval sheets, and deletes only its other documents.
   */
  gpProofListDel: delForm<{ ids: string; verifyElseWrit?: number }, void>(CASE + 'delete', {
    refusals: { A0420: '您没有权限删除', A0508: '存在审批中的文书，不能删除' },
  }),
  /**
   * The name of the case (`lawName`), and how many documents of each kind it has: `documentKinds` names these fields in
   * `counted` and `sealsCounted`.
   */
  proofStatistics: get<{ gpId: string }, Record<string, number | string>>(CASE + 'proofStatistics'),
  /** What the page of an investigation lists: its basic facts (`gp_proof`), and the kinds of documents it can have. */
  listAllApp: get<void, { code: string; name: string }[]>(
    LAW_PATH + '/app/general/gp/gpWritCategory/listAllApp',
  ),
}

export const gpBasicApi = {
  gpProofDetail: get<{ gpId: string }, CaseRecord>(BASIC + 'queryById'),
  gpProofSave: post<CaseChange, { gpId: string }>(BASIC + 'save'),
  updateCaseName: getToChange<{ gpId: string; basicId: string; lawTypeCode: string; caseName: string }, void>(
    BASIC + 'updateCaseName',
  ),
  /**
   * The classes of a law type, with the acts that an investigation has already (`gpBasicEhaviorList`). `id` is the
   * `gpId` of the investigation. For a fine on the spot it is the id of the fine, and the app ignores the acts.
   */
  queryLawEhaviorClassifyById: get<
    { lawTypeCode: string; id: string },
    { lawEhaviorClassifyVOList: ActClass[]; gpBasicEhaviorList: CaseAct[] }
  >(CASE + 'queryLawEhaviorClassifyById'),
  /** With an empty `classifyId`, the acts of all classes are searched. */
  queryLawEhaviorById: get<
    { lawTypeCode: string; classifyId: string; id: string; searchKey: string },
    (Pick<CaseAct, 'lawEhaviorId' | 'lawEhaviorName'> & Partial<CaseAct>)[]
  >(CASE + 'queryLawEhaviorById', { history: 'lawEhavior' }),
  gpProofProduct: get<CaseReference, CaseProduct[]>(PRODUCT + 'list'),
  gpProofProductDetail: get<{ id: string }, CaseProduct>(PRODUCT + 'queryById'),
  /** The request names the case by the id of its basic record, too. */
  gpProofProductSave: post<
    Partial<CaseProduct> & { basicId?: string; gpid?: string },
    Pick<CaseProduct, 'proofProductId'>
  >(PRODUCT + 'save'),
  /** Either parameter names the product. */
  gpProofProductDel: delForm<{ id?: string; proofProductId?: string }, void>(PRODUCT + 'delete'),
}

import { delForm, get, getToChange, post, postQuery, type WithUpdateTime } from '../operation'
import { LAW_PATH } from '../paths'
import {
  deletionOptions,
  documentApi,
  type DocumentIds,
  type DocumentRow,
  type DocumentState,
} from './documentApi'
import type { CaseReference, LawPerson } from './investigation'
import { templateRefusalTexts, type Template } from './template'

/** A piece of evidence on the extraction sheet of a case; without files it is still to be gathered. */
export interface ExtractionItem extends CaseReference {
  gpProofImageId: string
  /** The app sends this back as it came. */
  proofId?: string
  /** The item's type of evidence has no id, only a name and a place on the sheet. */
  classifyName: string
  classifyOrderNo: number
  orderNo: number
  /** The item's own name. */
  typeName: string
  /**
   * The kind of the item, not its type of evidence (`classifyName`): 1 identity card, 2 photos, 3 a copy, 4 a film, 5 a
   * recording.
   */
  type: number
  /** The stored paths of its files, joined by ","; of a card first the side with the portrait. */
  images: string
  /** Full name of the organ that imposes penalties. */
  companyName: string
  place: string
  /** YYYY-MM-DD HH:mm */
  time: string
  /** The officer who gathered the evidence. */
  personDTO?: LawPerson
  /** The officers who enforce the law in this matter ("执法人员" on the sheet). */
  lawUserDTOList?: LawPerson[]
  /**
   * What the party says about the pictures, as `formatOpinion` in `rules/evidenceOpinion.ts` writes it: the number of
   * an opinion, or "4|" and the party's own words.
   */
  signContent: string
  /** Back ends expect 2 with every save. */
  status: number
  /** The party's signature. */
  sign?: string
  witnessSign?: string
}

/** An item as it is answered: its officers are sent as records, but come back as texts of JSON. */
export type StoredItem = Omit<ExtractionItem, 'personDTO' | 'lawUserDTOList'> & {
  person?: string
  lawUser?: string
}

/** A type of evidence on the sheet of a case. */
export interface EvidenceType {
  classifyName: string
  classifyOrderNo: number
  /** How many of its items have files. */
  writCount: number
  proofId?: string
}

/** An item without an id is new. */
export type EditedItem = Partial<ExtractionItem> & {
  oldTypeName?: string
  oldClassifyName?: string
}

type EvidenceTypeKey = CaseReference & { classifyName: string }

const IMAGE = LAW_PATH + '/app/general/proof/gpProofImage/'
const TEMPLATE = '/template/image/gpTemplateImage/'

export const proofImageApi = {
  ...documentApi<ExtractionItem>('extractionSheet'),
  detail: get<{ id: string }, StoredItem & DocumentState>(IMAGE + 'queryById'),
  findClassifyListApp: get<CaseReference, EvidenceType[]>(IMAGE + 'findClassifyListPc'),
  /** The items of one type of evidence, as they stand on the sheet. */
  list: get<Partial<EvidenceTypeKey>, DocumentRow[]>(IMAGE + 'findListByClassifyNamePc'),
  delete: delForm<DocumentIds, void>(IMAGE + 'delete', deletionOptions),
  /** Refuses a name that another item of the same type of evidence has. */
  verifyTypeName: get<EvidenceTypeKey & { gpProofImageId?: string; typeName: string }, void>(
    IMAGE + 'verifyTypeName',
  ),
  verifyClassifyName: get<EvidenceTypeKey & { oldClassifyName: string }, void>(IMAGE + 'verifyClassifyName', {
    refusals: { A0507: '证据类型名称重复' },
  }),
  /** Other items of the same type of evidence stay as they are. */
  saveClassifyApp: post<EditedItem[], void>(IMAGE + 'saveClassifyPc'),
  deleteClassify: post<EvidenceTypeKey, void>(IMAGE + 'deleteClassify', {
    refusals: { A0312: '您没有权限删除' },
  }),
  /** Changes only the order in which the app lists the types. Each item is printed on a paper of its own. */
  classifySort: post<(EvidenceTypeKey & { classifyOrderNo: number })[], void>(IMAGE + 'classifySort'),
  /** Stores the picture `sign` as the signature of the witness (`signType` 1) or of the party (2). */
  sign: getToChange<
    WithUpdateTime & { gpProofImageId: string; sign: string; signContent?: string; signType: number },
    void
  >(IMAGE + 'sign'),
  /** Has the pictures examined by the back end. The app doesn't wait for the result. */
  photoAi: get<CaseReference & { urls: string }, void>(IMAGE + 'photoAi'),
  /** `limitCtrl` says who may use the template, as in `Template`. */
  createTemplateApp: post<
    CaseReference & { templateName: string; officialDoc: 'image'; lawTypeCode: string; limitCtrl: string },
    void
  >(LAW_PATH + '/app' + TEMPLATE + 'createTemplateApp', { refusals: templateRefusalTexts }),
  /** The templates that the officer may use: his own, the official ones, and those shared in his unit. */
  listBySelf: get<CaseReference & { lawType?: string }, Template[]>(
    LAW_PATH + '/app' + TEMPLATE + 'listBySelf',
  ),
  /** The names of the items that a template has under a type of evidence. */
  findTypeNameByClassifyName: get<{ templateId: string; classifyName: string }, { typeName: string }[]>(
    LAW_PATH + TEMPLATE + 'findTypeNameByClassifyName',
  ),
  /** Adds the items of a template to the sheet. */
  importTemplate: postQuery<CaseReference & { templateId: string }, void>(IMAGE + 'importTemplate'),
}

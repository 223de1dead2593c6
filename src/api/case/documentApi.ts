import { kindOf, type documentKinds, type DocumentKindName } from '@/rules/documentKinds'
import { del, delForm, get, post, type WithUpdateTime, type Operation, type PageQuery } from '../operation'
import { LAW_PATH } from '../paths'
import type { CaseReference } from './investigation'
import type { DecisionNumber } from './sealDecision'

/** The fields that name a single document. All photocopies of a case together are named by its `gpId`. */
type IdField = Exclude<(typeof documentKinds)[DocumentKindName]['idField'], 'gpId'>

/** Each kind of document fills the fields that its list shows. */
export interface DocumentRow extends Partial<Record<IdField, string>> {
  createTime: string
  /** 1: the officer may change it, 2: read only. */
  showUpdate?: number
  /** 1: the officer may delete it. */
  showDelete?: number
  /** How far the unit's seal on it is, as in `sealStates`. */
  examineStatus?: number
  /** The row in the list offers neither to copy nor to delete the document. */
  disabled?: boolean
  /**
   * The document can neither be changed nor deleted for now, mostly because other records refer to it. `beLinkdStr`
   * tells the officer why.
   */
  beLinkd?: boolean
  beLinkdStr?: string
  /** 1: the same for a list of goods to which other documents refer. */
  isExistsRel?: number
  litigantName?: string
  objectName?: string
  companyName?: string
  place?: string
  findAddress?: string
  /** The address of a preservation notice, misspelt like this on the wire. */
  adderss?: string
  content?: string
  address?: string
  deliveryWritName?: string
  deliveryAddress?: string
  receiveName?: string
  deliveryTime?: string
  name?: string
  num?: string
  lawUserNames?: string
  type?: number
  caseNo?: DecisionNumber
  /** Belongs to a piece of evidence. The app sends it back as it came. */
  proofId?: string
  classifyName?: string
  classifyOrderNo?: number
  orderNo?: number
  typeName?: string
  images?: string
  sign?: string
}

/**
 * Some kinds answer the file's path alone. Others add the end time that the app sends back with the signature. If
 * nobody has filled it in, it is the present time, or empty if the document was begun on another day.
 */
export type PaperAnswer = string | { viewPath: string; endTime?: string }

interface PaperQuery {
  id: string
  /**
   * 2 asks for the paper for the printer. The numbers for the screen and for the unit's printed form stand in
   * `documentKinds`, because they differ by kind.
   */
  format?: number
  /** Always empty. */
  writVersion?: string
}

/** Some kinds take the document's id as `id`, others as `ids`. */
export interface DocumentIds {
  id?: string
  ids?: string
}

/** The state of a document, which back ends may answer beside its fields. */
export interface DocumentState extends WithUpdateTime {
  /** As in the list of its case. */
  showUpdate?: number
  beLinkd?: boolean
  beLinkdStr?: string
}

/** Of a saved document only its id is sure to be answered. Kinds with `savesToId` answer the bare id. */
export type Saved<R> = Pick<R, Extract<keyof R, IdField>>

/** Some lists come page by page, without a total. */
type ListQuery = CaseReference & PageQuery

export interface DocumentApi<R> {
  list: Operation<ListQuery, DocumentRow[]>
  detail: Operation<{ id: string; gpId?: string }, R & DocumentState>
  save: Operation<Partial<R> & WithUpdateTime, Saved<R>>
  /** Missing where a signature is sent by `save`, or by an operation in `signatureOperations`. */
  sign?: Operation<Partial<R>, void>
  delete: Operation<DocumentIds, void>
  download: Operation<PaperQuery, PaperAnswer>
  /** For the unit's printed forms, where that is an operation of its own. */
  downloadTaoDa?: Operation<PaperQuery, PaperAnswer>
}

/** What the officer reads when another document has the number already, by kind and code. */
const numberRefusals: Partial<Record<DocumentKindName, Record<string, string>>> = {
  preservation: { I0001: '证据号重复' },
  sealDecision: { A0507: '文书编号重复' },
  goodsList: { A0507: '编号重复' },
}

export const deletionOptions = { refusals: { A0420: '您没有权限删除' } }

/** Where a kind of document has other operations, its own file replaces the usual ones. */
export function documentApi<R>(name: DocumentKindName): DocumentApi<R> {
  const { path, spelling = {}, deletesByAddress, overprint } = kindOf(name)
  const { list = 'list', detail = 'queryById', save = 'save', download = 'download', sign } = spelling
  const base = `${LAW_PATH}/app/general/${path}/`
  const api = {
    list: get<ListQuery, DocumentRow[]>(base + list),
    detail: get<{ id: string; gpId?: string }, R & DocumentState>(base + detail),
    save: post<Partial<R> & WithUpdateTime, Saved<R>>(base + save, { refusals: numberRefusals[name] }),
    delete: deletesByAddress
      ? del<DocumentIds, void>(base + 'delete', deletionOptions)
      : delForm<DocumentIds, void>(base + 'delete', deletionOptions),
    download: get<PaperQuery, PaperAnswer>(base + download),
  }
  return {
    ...api,
    ...(sign && { sign: post<Partial<R>, void>(base + sign) }),
    ...(overprint?.operation === 'downloadTaoDa' && {
      downloadTaoDa: get<PaperQuery, PaperAnswer>(base + 'downloadTaoDa'),
    }),
  }
}

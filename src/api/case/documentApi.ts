import { kindOf, type DocumentKindName } from '@/rules/documentKinds'
import { del, delForm, get, post, type Dated, type Operation } from '../operation'
import { LAW_PATH } from '../paths'
import type { CaseReference } from './investigation'

/** A document in the list of its case. The id stands in the field that its kind names. */
export interface DocumentRow {
  [field: string]: unknown
  createTime: string
  /** 1: the officer may change it, 2: read only. */
  showUpdate: number
  /** 1: the officer may delete it. */
  showDelete: number
  /** 1 not sealed, 2 its approval runs, 3 sealed. */
  examineStatus?: number
}

/** Some kinds answer the file's path alone, others with the end time that the document was closed with. */
export type PaperAnswer = string | { viewPath: string; endTime?: string }

export interface PaperQuery {
  id: string
  /** 2 for the printer; what stands for the screen differs by kind. */
  format?: number
  writVersion?: string
}

export interface DocumentIds {
  id?: string
  ids?: string
}

/** What the back end says beside the record. */
export interface DocumentState extends Dated {
  /** As in its row. */
  showUpdate?: number
  /** Another document names it, so that it can't be changed; in words. */
  beLinkd?: boolean
  beLinkdStr?: string
}

/** What every kind of document can do. */
export interface DocumentApi<R> {
  list: Operation<CaseReference, DocumentRow[]>
  detail: Operation<{ id: string; gpId?: string }, R & DocumentState>
  save: Operation<Partial<R> & Dated, R & Dated>
  /** Missing where a signature is saved like any other field. */
  sign?: Operation<Partial<R>, R>
  delete: Operation<DocumentIds, void>
  download: Operation<PaperQuery, PaperAnswer>
  /** For the unit's printed forms, where that is an operation of its own. */
  downloadTaoDa?: Operation<PaperQuery, PaperAnswer>
}

const made = new Map<DocumentKindName, unknown>()

function declare<R>(name: DocumentKindName): DocumentApi<R> {
  const { path, spelling = {}, deletesByAddress, overprint } = kindOf(name)
  const { list = 'list', detail = 'queryById', save = 'save', download = 'download', sign } = spelling
  const at = `${LAW_PATH}/app/general/${path}/`
  const api = {
    list: get<CaseReference, DocumentRow[]>(at + list),
    detail: get<{ id: string; gpId?: string }, R & DocumentState>(at + detail),
    save: post<Partial<R> & Dated, R & Dated>(at + save),
    delete: deletesByAddress
      ? del<DocumentIds, void>(at + 'delete')
      : delForm<DocumentIds, void>(at + 'delete'),
    download: get<PaperQuery, PaperAnswer>(at + download),
  }
  return {
    ...api,
    ...(sign && { sign: post<Partial<R>, R>(at + sign) }),
    ...(overprint?.operation === 'downloadTaoDa' && {
      downloadTaoDa: get<PaperQuery, PaperAnswer>(at + 'downloadTaoDa'),
    }),
  }
}

/** What documents of every kind can do; how it is spelt stands in the table of kinds. */
export function documentApi<R>(name: DocumentKindName): DocumentApi<R> {
  if (!made.has(name)) made.set(name, declare<R>(name))
  return made.get(name) as DocumentApi<R>
}

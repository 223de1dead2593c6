import { del, delForm, get, post, type Operation } from '../operation'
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

/** What every kind of document can do. */
export interface DocumentApi<R> {
  list: Operation<CaseReference, DocumentRow[]>
  detail: Operation<{ id: string; gpId?: string }, R>
  save: Operation<Partial<R>, R>
  delete: Operation<{ id?: string; ids?: string }, void>
  download: Operation<PaperQuery, PaperAnswer>
}

interface Spelling {
  list?: string
  detail?: string
  save?: string
  download?: string
  /** Deleting sends a form rather than a query. */
  deletes?: 'query' | 'form'
}

/** The operations of a kind of document, which differ in how they are spelt. */
export function documentApi<R>(
  path: string,
  {
    list = 'list',
    detail = 'queryById',
    save = 'save',
    download = 'download',
    deletes = 'form',
  }: Spelling = {},
): DocumentApi<R> {
  const at = `${LAW_PATH}/app/general/${path}/`
  return {
    list: get(at + list),
    detail: get(at + detail),
    save: post(at + save),
    delete: deletes === 'form' ? delForm(at + 'delete') : del(at + 'delete'),
    download: get(at + download),
  }
}

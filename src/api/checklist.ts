import { post } from './operation'
import { LAW_PATH } from './paths'

/** A generated document: its file and whether it is signed. */
export interface GeneratedDocument {
  filepath: string
  sign?: string
}

export interface CheckDocumentRequest {
  checklistId: string
  inspectionDocument: string
  /** 2: made for printing. */
  format?: number
  /** 1: with the photos of the on-site check. */
  isShowInspPhoto?: number
}

export const checklistApi = {
  getCheckRecordPdf: post<CheckDocumentRequest, GeneratedDocument>(
    LAW_PATH + '/app/insp/checklist/documentPreview',
  ),
}

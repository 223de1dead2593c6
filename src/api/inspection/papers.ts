import { get, post } from '../operation'
import { LAW_PATH } from '../paths'
import type { CorrectionNotice } from './notices'

/** Which document of an inspection is meant: "A1" its record, "A2" a correction notice, others regional. */
export interface InspectionDocument {
  filename: string
  documentType: string
  template?: string
  /** Of the inspection or of the notice. */
  infoId?: string
  format?: string | number
}

export interface InspectionPaperQuery {
  checklistId: string
  inspectionDocument: InspectionDocument
  /** 2: made for printing. */
  format?: string | number
  /** 0: without the photos of the check on site. */
  isShowInspPhoto?: number
}

export interface InspectionPaper {
  filepath: string
  /** Names what the signature goes to. */
  fileId: string
  /** Where the signature is stored; empty while nobody has signed. */
  sign: string
  personOpinion: string
}

const CHECK = LAW_PATH + '/app/insp/checklist/'

export const inspectionPaperApi = {
  /** `type` 1: the record and the correction notices; 2: the regional forms of the record. */
  getCheckRecordList: get<{ checklistId: string; type: number }, InspectionDocument[]>(
    CHECK + 'getDocumentList',
  ),
  getCheckRecordPdf: post<InspectionPaperQuery, InspectionPaper>(CHECK + 'documentPreview'),
  getCheckRecordPdfNoNoticeId: post<CorrectionNotice & { format: string }, InspectionPaper>(
    CHECK + 'correctionNoticeDocumentPreview',
  ),
  saveCheckBillSign: post<{ checklistId: string; fileId: string; sign: string; personOpinion: string }, void>(
    CHECK + 'updateInspFile',
  ),
}

import { get, post } from '../operation'
import { LAW_PATH } from '../paths'
import type { CorrectionNotice } from './notices'

/** A document that an inspection has or can have: "A1" is its record, "A2" a correction notice, others are regional. */
export interface InspectionDocument {
  filename: string
  documentType: string
}

/** A document of an inspection, with all that the back end needs to make it. */
interface WantedDocument extends InspectionDocument {
  /** The file that is filled; empty for a regional form. */
  template: string
  /** The id of the inspection or of the notice. */
  infoId: string
  /** Only for regional forms: the query's `format` once more. */
  format?: string
}

/**
 * `format` is 1 for the screen and 2 for the printer. The back end wants it as a number if a task of a work plan lists
 * the document, otherwise as a text.
 */
export interface InspectionPaperQuery {
  checklistId: string
  inspectionDocument: WantedDocument
  format: string | number
  /** 0: without the photos of the check on site. */
  isShowInspPhoto?: number
}

export interface InspectionPaper {
  filepath: string
  /** Names the document for which a signature is saved. */
  fileId: string
  /** Where the signature is stored; empty while nobody has signed. */
  sign: string
  /** What the party objects to, in its own words; empty if it doesn't object. */
  personOpinion: string
}

const CHECK = LAW_PATH + '/app/insp/checklist/'

export const inspectionPaperApi = {
  /** `type` 1: the record and the correction notices; 2: the regional forms of the record. */
  getCheckRecordList: get<{ checklistId: string; type: number }, InspectionDocument[]>(
    CHECK + 'getDocumentList',
  ),
  getCheckRecordPdf: post<InspectionPaperQuery, InspectionPaper>(CHECK + 'documentPreview'),
  /** Makes the paper of a notice as the officer has typed it, also before it is saved. */
  getCheckRecordPdfNoNoticeId: post<
    Omit<CorrectionNotice, 'noticeId'> & { format: string },
    Pick<InspectionPaper, 'filepath'>
  >(CHECK + 'correctionNoticeDocumentPreview'),
  saveCheckBillSign: post<{ checklistId: string; fileId: string; sign: string; personOpinion: string }, void>(
    CHECK + 'updateInspFile',
  ),
}

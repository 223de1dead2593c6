import type { CorrectionWords } from '@/rules/correctionSentence'
import { get, getToChange, post, type WithUpdateTime } from '../operation'
import { LAW_PATH } from '../paths'
import type { InspType } from './items'

/** Something illegal that the check found. */
export interface Finding {
  /** The id of the finding, if it is about the party itself. */
  recordId?: string
  /** The id of the finding, if it is about a product. */
  productRecordId?: string
  /** The name of the illegal act. */
  thirdCategoryName: string
  /**
   * In an answer, 1: the finding has a correction notice. As long as no finding of the inspection has one, 1 says that
   * the back end proposes a notice for this finding. When sent, 1: the finding is to get a notice.
   */
  isChoose: number
}

export interface FindingGroup {
  lawTypeClassifyName: string
  illegalList: Finding[]
}

/** An order to put a finding right. */
export interface CorrectionNotice extends CorrectionWords, WithUpdateTime {
  /** Missing until it is stored. */
  noticeId?: string
  checklistId: string
  recordId: string
  productRecordId: string
  inspType: InspType
  noticeDate: string
  linkPerson: string
  linkMobile: string
  linkAddress: string
}

const CHECK = LAW_PATH + '/app/insp/checklist/'

export const correctionApi = {
  getIllegalList: get<
    { checklistId: string },
    { inspRecordIllegalList: FindingGroup[]; inspProductRecordIllegalList: FindingGroup[] }
  >(CHECK + 'selectIllegalList'),
  /** Answers a proposed notice for each finding whose `isChoose` is 1. `saveNotificationList` stores them. */
  createIllegalList: post<
    { checklistId: string; inspRecordList: Finding[]; inspProductRecordList: Finding[] },
    CorrectionNotice[]
  >(CHECK + 'createInspCorrectionNotice'),
  getNotificationList: get<{ checklistId: string }, (CorrectionNotice & { noticeId: string })[]>(
    CHECK + 'selectInspCorrectionNoticeList',
  ),
  saveNotificationList: post<{ inspCorrectionNoticeList: CorrectionNotice[] }, void>(
    CHECK + 'saveInspCorrectionNotice',
  ),
  delNotification: getToChange<{ noticeId: string }, void>(CHECK + 'deleteInspCorrectionNotice'),
}

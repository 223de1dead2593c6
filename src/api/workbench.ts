import { get, post } from './operation'
import { LAW_PATH, PDT_PATH } from './paths'

export interface WorkDynamic {
  workDynamicId: string
  workDynamicTitle: string
  workDynamicImg: string
  createTime: string
  readCount: number
}

export interface HeadlineDetail extends WorkDynamic {
  /** HTML. */
  workDynamicContent?: string
  workDynamicDisclaimers?: string
  /** How many officers keep it as a favourite. */
  collectNumber: number
  isCollect: boolean
  /** The officer's own favourite. */
  collectId?: string
}

export interface HeadlineDay {
  date: string
  workDynamicList: WorkDynamic[]
}

export const headlineApi = {
  homePageList: get<void, WorkDynamic[]>(PDT_PATH + '/workDynamic/homePageList'),
  /** The days with headlines before `startDate`, or the last ones; the newest stands last. */
  lawEnforcementheadlines: get<{ startDate: string; length: number }, HeadlineDay[]>(
    PDT_PATH + '/workDynamic/listForApp',
  ),
  lawEnforcementheadlinesDetails: get<{ id: string }, HeadlineDetail>(PDT_PATH + '/workDynamic/detail/{id}'),
}

export interface CaseCountSummary {
  supervisesCount: number
  /** Simple procedure. */
  gpOnsitePunishTotal: number
  /** General procedure. */
  gpTotal: number
}

export const statisticsApi = {
  oldVersionCaseCount: get<{ year: number }, CaseCountSummary>(LAW_PATH + '/app/data/oldVersionCaseCount'),
}

/** What a scanned code stands for; `data` depends on the kind. */
export interface TraceCodeResult {
  type: string
  data: unknown
}

export const scanCodeApi = {
  scanningCode: get<{ qrLink: string }, TraceCodeResult>(PDT_PATH + '/pdt/search/pdtSearch/scanningCode'),
}

const VOICE = LAW_PATH + '/app/general/voice/voiceRecord/'

/** The phone as the desktop's voice and text input. */
export const voiceRecordApi = {
  scanQrcodeCallback: get<{ code: string }, void>(VOICE + 'scanQrcodeCallback'),
  sendContent: get<{ code: string; content: string }, void>(VOICE + 'sendContent'),
  voiceSave: post<{ code: string; content: string }, void>(VOICE + 'save'),
}

import type { ChatTurn } from './modelWire'
import { get, post } from './operation'
import { LAW_PATH } from './paths'

export type LetterKind = 'mail' | 'notice'

/** Who answers a question: the model itself (`chat`), or an assistant that writes mails or notices. */
export type Writer = 'chat' | LetterKind

/** Where a question can be sent for the next few minutes, and what its request says of the sender. */
export interface ModelAddress {
  /** Begins with "/" where the back end itself listens. */
  address: string
  appId: string
  uid: string
  domain: string
}

/** What a dialog drafts: the facts of a fine on the spot, the text of a record on site, a notice, a mail. */
export type AiModule = 'gp_onsite' | 'gp_proof_siterecord' | LetterKind

/** What a dialog is about. `dataId` is the id of a case or a record on site; for letters, of the officer himself. */
export interface AiSubject {
  aiModule: AiModule
  dataId: string
}

interface AiDialog extends AiSubject {
  /** The id of the dialog, which all its turns carry. An officer can begin several about the same subject. */
  aiGroup: string
}

export interface AiButton {
  code: string
  name: string
}

export interface AiFormItem {
  type: 'input' | 'date' | 'radio' | 'checkbox' | 'select'
  name: string
  /** The answer carries this item's value under that name. */
  model: string
  options: {
    /** Of a date: one day, or from one to another. */
    type?: 'date' | 'daterange'
    defaultValue?: string | string[] | number
    options?: { value: string; checked?: boolean }[]
  }
}

interface AiQuestion {
  question: string
  /** 1: what the officer says next is an answer. The app sends this back with it. */
  isInformation?: number
  /** "disable" while the text box must stay locked. */
  disableInput?: string
  /** The choices below the question. */
  buttonList?: AiButton[]
  /** The buttons at the foot of the page. */
  bottomButton?: AiButton[]
  form?: { list: AiFormItem[] }
}

/** A turn of a stored dialog, or what the assistant says next: its greeting, a question or the text to be written. */
export interface AiDialogRecord {
  aiGroup: string
  /** The version of the questions that the dialog follows. The app sends it back with every turn. */
  flowableVersion: string
  questionCode: string
  questionId: string
  /**
   * "master" for the questions and their answers, "bigmodel" for what the officer asks of the model, "modify" for the
   * change of an earlier answer.
   */
  branch: string
  aiRole: string
  contentJSONObject: {
    /** An object for answers to forms and for parties. */
    text: string | Record<string, unknown>
    /** What the model is asked in the end. */
    instruction?: string
    data?: unknown
  }
  questionVO?: AiQuestion
  /** The conversation with the model up to there, as JSON text. */
  history?: string
  /** YYYY-MM-DD HH:mm:ss */
  createTime?: string
}

export interface AiTurn extends AiDialog {
  /** Who speaks: "user" the officer, "sys" the assistant, and in the free chat "aiOutput" the model. */
  aiRole: string
  /** JSON text of `{ text, data }`. */
  content: string
  questionCode: string
  history: string
}

/** An answer to a question also names the question. Letters are written without questions. */
export interface AiDialogTurn extends AiTurn {
  /** The officer has skipped the question. */
  jump: boolean
  questionId?: string
  isInformation?: number
  /** 1 in dialogs with questions; letters are sent without it. The app reads it nowhere. */
  showOnFront?: number
  flowableVersion?: string
  branch?: string
}

export interface AiHistoryDay {
  yearDate: string
  timeList: {
    timeDate: string
    /** The half of the day. */
    pmOram: string
    /** The dialogs of that minute. Their titles are HTML. */
    dataList: { title: string; aiGroup: string }[]
  }[]
}

const DIALOG = LAW_PATH + '/app/ai/dialog/'

export const aiDialogApi = {
  /** The turns of a dialog, oldest first; without `aiGroup` those of the newest one. */
  open: get<AiSubject & { aiGroup?: string }, AiDialogRecord[]>(DIALOG + 'open'),
  /** Begins a new dialog, and returns its greeting. Each `next` then returns the question that follows. */
  start: get<AiSubject, AiDialogRecord>(DIALOG + 'start'),
  next: get<AiDialog, AiDialogRecord>(DIALOG + 'next'),
  save: post<AiDialogTurn, { aiGroup: string }>(DIALOG + 'save'),
  getHistoryList: get<AiSubject, AiHistoryDay[]>(DIALOG + 'getHistoryList'),
  /** The answers that can be changed, one button each. */
  modify: get<AiDialog, AiDialogRecord>(DIALOG + 'modify'),
  /** Asks a question again whose answer the officer wants to change. Its id is the code of its button in `modify`. */
  modifyInformation: get<AiDialog & { questionId: string }, AiDialogRecord>(DIALOG + 'modifyInformation'),
  /** Lets the assistant learn from a finished text, for later cases of the same illegal act (`behaviorId`). */
  saveTemplate: post<{ aiModule: AiModule; source: 'user'; behaviorId: string; template: string }, void>(
    DIALOG + 'saveTemplate',
  ),
}

/** What was said in a free chat about a record. */
export interface AiChatEntry {
  aiGroup: string
  /** "user" the officer, "aiOutput" the model, "sys" the greeting of a new conversation, "systemTime" only a time. */
  aiRole: string
  questionCode: string
  contentJSONObject: { text: string }
  historyJSONObject: ChatTurn[]
  createTime: string
}

/** The free chat about a record, which can have several conversations. */
export const aiChatApi = {
  save: post<AiTurn, void>(DIALOG + 'save2'),
  /** All conversations about the record. */
  getHistoryList: get<AiSubject, AiChatEntry[]>(DIALOG + 'getHistoryList2'),
  /** The facts of the record and the officer's words, in sentences. The app then asks the model to phrase them. */
  smartGenerate: get<AiDialog, string>(LAW_PATH + '/app/general/proof/gpProofSiterecord/smartGenerate'),
}

export const modelApi = {
  /** The back end signs the address, so that its secret never reaches the phone. */
  address: get<{ writer: Writer }, ModelAddress>(LAW_PATH + '/app/ai/address'),
}

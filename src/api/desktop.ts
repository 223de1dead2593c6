import { get, getToChange, post } from './operation'
import { LAW_PATH, PDT_PATH } from './paths'

/** What scanned codes lead to: a product, or a text field on the desktop. */

/** What the code on a product stands for; `data` depends on the type. */
export interface TraceCodeResult {
  /** `beast` for a veterinary drug, `pesticide` or `seed`. Anything else: the code isn't known. */
  type: string
  data: unknown
}

export const scanCodeApi = {
  scanningCode: get<{ qrLink: string }, TraceCodeResult>(PDT_PATH + '/pdt/search/pdtSearch/scanningCode'),
}

const VOICE = LAW_PATH + '/app/general/voice/voiceRecord/'

/** The phone as the desktop's voice and text input. */
export const voiceRecordApi = {
  /** Comes first: from then on only this officer can send text for the code. */
  scanQrcodeCallback: get<{ code: string }, void>(VOICE + 'scanQrcodeCallback'),
  sendContent: getToChange<{ code: string; content: string }, void>(VOICE + 'sendContent'),
  /** Stores the text on the back end. Only `sendContent` brings it to the desktop. */
  voiceSave: post<{ code: string; content: string }, void>(VOICE + 'save'),
}

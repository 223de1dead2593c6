import { get, post } from './operation'
import { SYS_PATH } from './paths'

/** A node of the help tree: a topic, a group of questions in it, or a question. */
export interface HelpEntry {
  id: string
  /** A topic's title and the line under it. */
  name?: string
  helpDesc?: string
  /** The title of a group or a question. */
  parentName?: string
  icon?: string
  iconColor?: string
  children?: HelpEntry[]
}

export interface FeedbackQuestion {
  /** 1 a suggestion, 2 a fault, 3 something else, 4 the legal basis of an unlawful act. */
  questionType: number | string
  questionDesc: string
  contactMode?: string
}

const HELP = SYS_PATH + '/sys/help/'

export const helpFeedbackApi = {
  getFirstLevelData: get<void, HelpEntry[]>(HELP + 'getFirstLevelData', { open: true }),
  getByParentId: get<{ parentId: string; onlyNextLevel: number }, HelpEntry[]>(HELP + 'getByParentId', {
    open: true,
  }),
  getDetail: get<{ id: string }, { content: string }>(HELP + 'detail', { open: true }),
  submitFeedback: post<FeedbackQuestion, void>(SYS_PATH + '/sys/feedback/submitFeedback', { open: true }),
}

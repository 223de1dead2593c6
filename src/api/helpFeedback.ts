import { get, post } from './operation'
import { SYS_PATH } from './paths'

export interface HelpTopic {
  id: string
  name: string
  /** The line under its name. */
  helpDesc: string
  icon: string
  iconColor?: string
}

/** A group of questions in a topic, or a question. */
export interface HelpEntry {
  id: string
  /** The title of this entry, in spite of the field's name. */
  parentName: string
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
  getFirstLevelData: get<void, HelpTopic[]>(HELP + 'getFirstLevelData', { withoutLogin: true }),
  /** The groups of a topic; with `onlyNextLevel` 0 together with their questions. */
  getByParentId: get<{ parentId: string; onlyNextLevel: number }, HelpEntry[]>(HELP + 'getByParentId', {
    withoutLogin: true,
  }),
  getDetail: get<{ id: string }, { content: string }>(HELP + 'detail', { withoutLogin: true }),
  submitFeedback: post<FeedbackQuestion, void>(SYS_PATH + '/sys/feedback/submitFeedback', {
    withoutLogin: true,
  }),
}

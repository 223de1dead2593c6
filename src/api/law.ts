import type { SearchText, Suggestion } from './common'
import { get } from './operation'
import { PDT_PATH } from './paths'

/** 1 in force, 2 no longer in force, 3 amended since; anything else: not yet in force. */
export type LawStatus = number | string | undefined

export interface LawRow {
  lawRegulationsId: string
  lawName: string
  status: LawStatus
  issuedTime: string
  /** From when it applies. */
  useTime: string
}

/** A heading, an article, an item of an article, or the authority at the end. Only articles and items have a code. */
export interface LawPart {
  code?: string
  /** HTML. */
  articleContent: string
  /** 2 centred, 3 at the right. */
  location?: number | string
}

export interface Law {
  lawName: string
  status: LawStatus
  issuedTimeStr: string
  useTimeStr: string
  lawRegulationsDataVOList: LawPart[]
}

export interface LawOption {
  id: string
  label: string
}

interface LawFilters {
  /** What the laws are about, such as seeds or pesticides. */
  lawType: LawOption[]
  /** What kind of rules they are, such as regulations of a province. */
  type: LawOption[]
  status: LawOption[]
  year: LawOption[]
}

interface LawQuery {
  searchKey: string
  current: number
  lawType?: string
  /** The `id` of an option in `type`. */
  lawClassify?: string
  status?: string
  /** The year itself, which is the label of its option. The other filters send the `id`. */
  year?: string
}

const LAWS = '/law/lawRegulations/'
const APP = PDT_PATH + '/app' + LAWS

export const lawRegulationsApi = {
  searchHot: get<{ moduleCode: string; size: number }, SearchText[]>(APP + 'searchHot'),
  link: get<{ searchKey: string }, Suggestion[]>(APP + 'link'),
  /** The values by which laws can be filtered. */
  appList: get<{ searchKey: string; current: number }, LawFilters>(APP + 'appList'),
  selectByCondition: get<LawQuery, LawRow[]>(APP + 'selectByCondition', { history: 'lawRegulations' }),
  queryById: get<{ id: string }, Law>(PDT_PATH + LAWS + 'queryById'),
}

import { get, post, type Page, type PageQuery } from '../operation'
import { LAW_PATH } from '../paths'
import type { CaseReference } from './investigation'

/** The kinds of records whose long text can be filled in from a template. */
export type TemplateKind = 'siterecord' | 'sealrecord'

export interface TemplateQuestion {
  id?: string
  question: string
  orderNo?: number
  /** Answers that are prepared for it. */
  answerList?: string[]
}

/** A type of evidence in a template for extraction sheets. */
interface EvidenceTypeInTemplate {
  gpTemplateId: string
  classifyName: string
  classifyOrderNo: number
}

/** A text, questions, or types of evidence that are kept for reuse. */
export interface Template {
  id: string
  templateName: string
  /** "myself" the officer's own, "company" the unit's, "all" an official one. */
  limitCtrl: string
  content?: string
  questionCount?: number
  questionVOList?: TemplateQuestion[]
  imageVOList?: EvidenceTypeInTemplate[]
}

/** What a new template says beside its text or its questions. */
export interface TemplateHead {
  /** "inquiry": the questions of an inquiry. "spot_fact": the facts of a fine on the spot. */
  officialDoc: TemplateKind | 'inquiry' | 'spot_fact'
  templateName: string
  limitCtrl: string
  lawTypeCode: string
  /** The ids of the illegal acts that the template is for, joined by ",". */
  lawEhaviorId: string
  companyId: string
  createByName: string
  createById: string
}

export interface NewTemplate extends TemplateHead {
  content: string
}

const TEMPLATE = LAW_PATH + '/app/template/'

export const templateApi = {
  /**
   * The templates that the officer may use: his own, those of his unit, and the official ones. They are the same for
   * every case, though the query names one.
   */
  myList: get<PageQuery & CaseReference & { officialDoc: TemplateHead['officialDoc'] }, Page<Template>>(
    TEMPLATE + 'main/gpTemplate/myList',
  ),
  queryById: get<{ id: string }, Template>(TEMPLATE + 'main/gpTemplate/queryById'),
}

/** What the officer reads when a template can't be created, by the code of the refusal. */
export const templateRefusalTexts: Record<string, string> = {
  A0507: '模板名称重复',
  A0431: '模板中存在敏感词汇',
}

/** Each kind keeps its new templates under a path of its own. */
export const createTemplateApi: Record<TemplateKind, ReturnType<typeof post<NewTemplate, void>>> = {
  siterecord: post(TEMPLATE + 'siterecord/gpTemplateSiterecord/createTemplate', {
    refusals: templateRefusalTexts,
  }),
  sealrecord: post(TEMPLATE + 'sealrecord/gpTemplateSealRecord/createTemplate', {
    refusals: templateRefusalTexts,
  }),
}

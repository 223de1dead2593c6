import { get, post, type Page, type PageQuery } from '../operation'
import { LAW_PATH } from '../paths'
import type { CaseReference } from './investigation'

/** For which kind of text a template was written. */
export type TemplateKind = 'siterecord' | 'sealrecord'

export interface TextTemplate {
  id: string
  templateName: string
  /** "myself" the officer's own, "company" the unit's, "all" an official one. */
  limitCtrl: string
  content?: string
}

export interface NewTemplate {
  officialDoc: TemplateKind
  templateName: string
  limitCtrl: string
  content: string
  lawTypeCode: string
  /** The illegal acts that it is for, joined by ",". */
  lawEhaviorId: string
  companyId: string
  createByName: string
  createById: string
}

const TEMPLATE = LAW_PATH + '/app/template/'

export const templateApi = {
  myList: get<PageQuery & CaseReference & { officialDoc: TemplateKind }, Page<TextTemplate>>(
    TEMPLATE + 'main/gpTemplate/myList',
  ),
  queryById: get<{ id: string }, TextTemplate>(TEMPLATE + 'main/gpTemplate/queryById'),
}

/** Each kind keeps its new templates under a path of its own. */
export const createTemplateApi: Record<TemplateKind, ReturnType<typeof post<NewTemplate, void>>> = {
  siterecord: post(TEMPLATE + 'siterecord/gpTemplateSiterecord/createTemplate'),
  sealrecord: post(TEMPLATE + 'sealrecord/gpTemplateSealRecord/createTemplate'),
}

import type { CheckObjectRecord } from './checkObject'
import type { SearchText, Suggestion } from './common'
import type { FactsForm } from './case/factsForm'
import type { LawPerson } from './case/investigation'
import type { SimpleParty } from './case/simple'
import { templateRefusalTexts, type NewTemplate, type Template } from './case/template'
import { get, getToChange, post, type WithUpdateTime, type Page, type PageQuery } from './operation'
import { LAW_PATH, PDT_PATH } from './paths'
import type { DecisionNumberParts } from '@/rules/caseNumber'
import type { OnsiteClause, OnsitePenalty, OnsitePenaltyRecord } from '@/rules/onsitePenalty'
import type { CaseProduct } from './product'
import type { Clause, DiscretionStandard } from '@/rules/penaltyClauses'
import type { Remedies } from '@/rules/penaltySentence'

/** A fine on the spot, as its older operations name and write its fields. */
export interface OnsitePunish extends DecisionNumberParts, WithUpdateTime, Remedies, OnsitePenaltyRecord {
  id: string
  caseNo: string
  officeName: string
  lawTypeCode: string
  personList: LawPerson[]
  gpOnsiteObject?: SimpleParty
  lawEhaviorId: string
  lawEhaviorName: string
  illegalDesc: string
  /** The sentences of the penalty. Empty until the penalty is decided. */
  clauseBasis: string
  /** What the party is told about appeals. Empty until the officer has saved that. */
  informMatter: string
  punishLocation: string
  workPlanId: string
  litigantSign: string
  /** The picture of the unit's seal. Empty until the paper is sealed. */
  companySign: string
  /** 1, or missing: the officer may change the case. Other officers of its unit read it. */
  showUpdate?: number
}

/** The number of a decision as it is saved. */
export interface OnsiteNumber extends DecisionNumberParts {
  id: string
  lawTypeCode: string
  officeName: string
  /** 1: later numbers go on from this one. */
  isSkipNumber: number
  /** 1: the officer knows that another law type removes act, facts, penalty, products and licences. */
  isReplaceLawType: number
}

/**
 * The answers to the form of `getDynamicForm`, from which `generate` composes the facts. If `getDynamicForm` refuses
 * because the case has no form, the data of its refusal are sent instead.
 */
export interface FactsAnswers {
  /** The id of the form. */
  id?: string
  onsitePunishId?: string
  variableList?: FactsForm['variableList']
}

type FactsTemplate = Pick<Template, 'id' | 'templateName' | 'limitCtrl'> & {
  gpTemplateOnsiteIllegal: { illegalDesc: string }
}

const PUNISH = LAW_PATH + '/app/onsite/punish/'
const TEMPLATE = LAW_PATH + '/app/template/'
const LAW = PDT_PATH + '/app/law/'

/**
 * The older operations of a fine on the spot, item by item. They read and write the same cases as
 * `summaryProcedureApi`, by the same ids, under names and values of their own.
 */
export const onsitePunishApi = {
  detail: get<{ id: string }, OnsitePunish>(PUNISH + 'detail'),
  /** Proposes a number that nobody else gets meanwhile. */
  getCaseNo: get<
    { id: string },
    Pick<OnsitePunish, 'lawArea' | 'lawUnit' | 'year' | 'lawBehaviour' | 'no' | 'officeName'>
  >(PUNISH + 'getCaseNo'),
  /**
   * Proposes the serial number for a decision of that year and law type, in place of the `no` that is sent. If the case
   * has a number of that year and law type already, it keeps that.
   */
  onBlurGetCaseNo: post<Pick<OnsiteNumber, 'id' | 'lawType' | 'year' | 'no' | 'lawTypeCode'>, { no: string }>(
    PUNISH + 'onBlurGetCaseNo',
  ),
  /**
   * Gives back all numbers that were proposed to the officer and not saved. `id` is the case that he has open, but
   * numbers that were proposed for other cases are given back too.
   */
  cancelCaseNo: get<{ id: string }, void>(PUNISH + 'cancelCaseNo'),
  saveCaseNo: post<OnsiteNumber, void>(PUNISH + 'saveCaseNo', { refusals: { A0507: '案号重复' } }),
  /** Ids of officers, joined by ",". */
  chooseCheckPerson: post<{ id: string; checkPersonIds: string }, void>(PUNISH + 'chooseCheckPerson'),
  /** The inspected parties of the task to which the case belongs. */
  getCheckObjectByTaskAssign: get<{ id: string }, CheckObjectRecord[]>(PUNISH + 'getCheckObjectByTaskAssign'),
  saveCheckObject: post<SimpleParty & { onsitePunishId: string }, void>(PUNISH + 'saveCheckObject'),
  chooseLawEhavior: post<{ id: string; lawEhaviorId: string }, void>(PUNISH + 'chooseLawEhavior'),

  /**
   * The form of questions about the facts. A case without a form is refused with the code D0004 or D0005, and with the
   * data that `generate` then takes.
   */
  getDynamicForm: get<{ id: string }, FactsForm>(PUNISH + 'getDynamicForm', {
    refusals: { D0003: '简易程序不存在', D0006: '简易程序关联的模板不存在' },
  }),
  generate: post<FactsAnswers, string>(PUNISH + 'generate', { refusals: { B0001: '请选择当事人' } }),
  saveIllegalDesc: post<{ id: string; illegalDesc: string }, void>(PUNISH + 'saveIllegalDesc'),
  saveClauseBasis: post<OnsitePenalty & WithUpdateTime & { id: string }, void>(PUNISH + 'saveClauseBasis'),
  /** The remedies that the unit names to every party. Nothing until the unit has settled them. */
  getLawParamByNotification: get<void, (Remedies & { payFineBank: string }) | undefined>(
    PUNISH + 'getLawParamByNotification',
  ),
  saveNotification: post<Remedies & { id: string }, void>(PUNISH + 'saveNotification'),
  savePunishLocation: post<{ id: string; punishLocation: string }, void>(PUNISH + 'savePunishLocation'),
  /** Replaces the clauses that the party has violated. */
  saveViolationItem: post<{ id: string; lawList: OnsiteClause[] }, void>(PUNISH + 'saveViolationItem'),
  gpOnsiteProductSave: post<Partial<CaseProduct> & { onsitePunishId: string }, void>(
    PUNISH + 'gpOnsiteProductSave',
  ),

  /** `writ`: the decision is sealed; `sign`: the unit has a seal. 1 yes, 2 no. */
  isExistsCompanySign: get<{ id: string }, { writ: number; sign: number }>(PUNISH + 'isExistsCompanySign'),
  /** Takes the seal off the decision. */
  disableCompanySign: getToChange<{ id: string }, void>(PUNISH + 'disableCompanySign'),
  /** The file's path; `format` 2 for the printer. */
  preview: get<{ id: string; format?: number }, string>(PUNISH + 'preview'),
  /** The path of a file with the texts alone, to be printed on the unit's printed form. */
  taoDaDownload: get<{ id: string }, string>(PUNISH + 'taoDaDownload'),

  /** Templates of facts, for an act of a law type. */
  page: get<PageQuery & { lawEhaviorId: string; lawTypeCode: string }, Page<FactsTemplate>>(
    TEMPLATE + 'onsite/gpTemplateOnsiteIllegal/page',
  ),
  /** A template gets its head first, and its text under the head's id. */
  saveOutTemp: post<Omit<NewTemplate, 'content'>, { id: string }>(TEMPLATE + 'main/gpTemplate/save', {
    refusals: { ...templateRefusalTexts, A0507: '模板重复' },
  }),
  saveLawTemp: post<{ gpTemplateId: string; illegalDesc: string }, void>(
    TEMPLATE + 'onsite/gpTemplateOnsiteIllegal/save',
    { refusals: { A0431: templateRefusalTexts.A0431 } },
  ),

  /** Searches the articles of the laws in force. Without a `lawTypeCode`, only laws for all law types are searched. */
  searchList: get<PageQuery & { searchKey: string; lawTypeCode?: string }, Page<Clause>>(
    LAW + 'lawRegulations/searchList',
    { history: 'BasisSearchHistory' },
  ),
  searchListLenovo: get<{ searchKey: string }, Suggestion[]>(LAW + 'lawRegulations/searchListLenovo'),
  /** The acts about which there are standards of discretion. `selectDetail` answers the standards of one. */
  selectByArticle: get<PageQuery & { searchKey: string }, Page<ActWithStandards>>(
    LAW + 'lawDiscretion/selectByArticle',
    { history: 'selectByArticleSearchHistory' },
  ),
  selectByArticleLenovo: get<{ searchKey: string }, Suggestion[]>(
    LAW + 'lawDiscretion/selectByArticleLenovo',
  ),
  /** What officers often search for, among articles or among standards of discretion. */
  selectFreeHot: get<{ moduleCode: string; size: number }, SearchText[]>(LAW + 'lawRegulations/selectHot'),
  selectDetail: get<ActWithStandards, DiscretionStandard[]>(LAW + 'lawDiscretion/selectDetail'),
}

/** An act about which a region has issued standards of discretion. `articleContent` names the standards and the act. */
export interface ActWithStandards {
  lawDiscretionId: string
  articleContent: string
}

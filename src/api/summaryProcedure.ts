import type { Suggestion } from './common'
import type { CaseChange, LawPerson } from './case/investigation'
import type {
  EditedTexts,
  EditorStep,
  LawArticle,
  PenaltyChange,
  SimpleCaseRecord,
  SimpleCaseRow,
  SimpleParty,
  SimpleProductForm,
  SummaryFile,
} from './case/simple'
import type { DirectoryCodes } from './checkObject'
import type { LawOption } from './law'
import { get, getToChange, post, postFile, postForm, type Page, type PageQuery } from './operation'
import { LAW_PATH, PDT_PATH } from './paths'
import type { Product } from './product'
import type { DecisionNumberParts } from '@/rules/caseNumber'
import type { Clause, DiscretionStandard } from '@/rules/penaltyClauses'
import type { Remedies } from '@/rules/penaltySentence'

/** A product of a case of the simple procedure. */
interface SimpleProduct extends Product {
  id: string
  /** The case, as older records name it. */
  onsitePunishId: string
  /** 2: the product was copied from a licence record of the look-ups. The app sends this back as it came. */
  type?: number
}

type NewSimpleProduct = Partial<Product> & { simpleProcedureId: string; pdtProductId?: string }

/**
 * The fields with which a case is begun; `checkObjectsDirectoryId` is empty if the directory has no entry of the party.
 */
export type NewSimpleCase = Omit<CaseChange, 'productVOList'> & {
  checkObjectsDirectoryId: string
  productVOList?: Partial<Product & Pick<SimpleProduct, 'type'>>[]
}

interface PhotoToRead {
  file: Blob
  simpleProcedureId: string
}

/** An entry of the talk with the assistant about the facts of a case. */
interface FactsTurn {
  /** "user" the officer, "sys" the assistant. */
  aiRole: string
  /** If it is set, the entry is no text but a time between the texts. */
  questionCode?: string
  /** The time of such an entry, as it is shown. */
  systemTimeStr?: string
  /** YYYY-MM-DD HH:mm:ss */
  createTime: string
  contentJSONObject: { text: string }
  /** The label of the button that takes this text over into the case. */
  button?: string
}

const SIMPLE = LAW_PATH + '/app/simpleProcedure/'
const LAWS = PDT_PATH + '/app/law/lawRegulations/'

export const summaryProcedureApi = {
  newList: get<PageQuery & { searchKey?: string; checklistId?: string }, Page<SimpleCaseRow>>(
    SIMPLE + 'list',
    { history: 'GpOnsitePunishSearchHistory' },
  ),
  newDelete: getToChange<{ id: string }, void>(SIMPLE + 'delete'),
  /** Answers the id of the new case. */
  createSimpleProcedure: post<NewSimpleCase, string>(SIMPLE + 'createSimpleProcedure'),
  simpleProcedureLenovo: get<{ searchKey: string }, Suggestion[]>(SIMPLE + 'simpleProcedureLenovo'),
  newSelectDocumentDetail: get<{ id: string }, SummaryFile>(SIMPLE + 'selectDocumentDetail'),
  newDetail: get<{ id: string }, SimpleCaseRecord>(SIMPLE + 'detail'),
  getNavigationBar: get<{ id: string }, EditorStep[]>(SIMPLE + 'getNavigationBar'),
  /** 1 to 3 notes the step on the screen. 4 completes the decision, so that it can be signed. */
  setVisitRecord: post<{ id: string; visitRecord: number }, void>(SIMPLE + 'setVisitRecord'),
  newChooseLawEhavior: post<{ id: string; lawEhaviorId: string } & EditedTexts, void>(
    SIMPLE + 'chooseLawEhavior',
  ),
  /** Saves only what no licence says: gear and catch in fishing, other information for machinery. */
  updateSimpleProcedure: post<
    { id: string; otherInfo: string; catchItems: string; gear: string; gearOther: string },
    void
  >(SIMPLE + 'updateSimpleProcedure'),
  saveStepThird: post<PenaltyChange, void>(SIMPLE + 'saveStepThird'),

  /**
   * Proposes the serial number for a decision of that year and law type, in place of the `no` that is sent. If the case
   * has a number of that year and law type already, it keeps that.
   */
  newOnBlurGetCaseNo: post<
    { id: string; lawType: string; year: string; no: string; lawTypeCode: string },
    { no: string }
  >(SIMPLE + 'onBlurGetCaseNo'),
  /** Lets later numbers go on from this one. */
  newSkipNumber: post<DecisionNumberParts, void>(SIMPLE + 'skipNumber'),
  /** `isReplaceLawType` 1: the officer knows that another law type removes act, facts, penalty, products, licences. */
  newSaveCaseNo: post<
    DecisionNumberParts & { id: string; lawTypeCode: string; isReplaceLawType: number },
    void
  >(SIMPLE + 'saveCaseNo', { refusals: { A0507: '案号重复' } }),

  saveOfficeName: post<{ id: string; officeName: string }, void>(SIMPLE + 'saveOfficeName'),
  newSaveCheckObject: post<SimpleParty & { simpleProcedureId: string }, void>(SIMPLE + 'saveCheckObject'),
  newSaveIllegalDesc: post<{ id: string; illegalDesc: string }, void>(SIMPLE + 'saveIllegalDesc'),
  /** The talk with the assistant about the facts of a case, oldest entry first. */
  getBigModelHistory: get<{ simpleProcedureId: string }, FactsTurn[]>(SIMPLE + 'getBigModelHistory'),
  /** Begins that talk. Answers the label of the button that takes a text over into the case. */
  startBigModel: post<{ id: string; illegalDesc: string }, string>(SIMPLE + 'startBigModel'),
  /** `content` is JSON text of `{ data: '', text }`. */
  saveBigModelHistory: post<{ id: string; aiRole: string; content: string }, void>(
    SIMPLE + 'saveBigModelHistory',
  ),
  newSaveNotification: post<Remedies & { id: string }, void>(SIMPLE + 'saveNotification'),
  newSavePunishLocation: post<{ id: string; punishLocation: string }, void>(SIMPLE + 'savePunishLocation'),
  /** Where the app has no certificate number of an officer, the back end adds it. */
  saveSimplePerson: post<
    { id: string; simplePersonList: (Omit<LawPerson, 'lawNumber'> & { lawNumber?: string })[] },
    void
  >(SIMPLE + 'saveSimplePerson'),
  /** The officers who decide most cases together with this one, himself among them. */
  selectUsedLawPerson: get<void, Pick<LawPerson, 'userId' | 'userName'>[]>(SIMPLE + 'selectUsedLawPerson'),
  /** Written "2026年05月03日". */
  saveMakeTime: post<{ id: string; makeTime: string }, void>(SIMPLE + 'saveMakeTime'),

  /** The file's path; `format` 1 for the screen, 2 for the printer. */
  newPreview: get<{ id: string; format: number }, string>(SIMPLE + 'preview'),
  /**
   * The path of a file with the texts alone, to be printed on the unit's printed form. `format` is always 1, though the
   * file is for a printer.
   */
  newTaoDaDownload: get<{ id: string; format: number }, string>(SIMPLE + 'taoDaDownload'),
  newSaveLitigantSign: post<{ id: string; litigantSign: string }, void>(SIMPLE + 'saveLitigantSign'),
  /** Puts the unit's seal on the decision, if the password of the seal is right. */
  newSaveCompanySign: post<{ id: string; password: string }, void>(SIMPLE + 'saveCompanySign'),

  /** The products and licences that a case is about. */
  simpleProductFormList: get<{ simpleProcedureId: string }, SimpleProductForm[]>(
    SIMPLE + 'simpleProductFormList',
  ),
  /** Changes a product or licence. `source` is its form with the officer's answers, as JSON. Answers the whole list. */
  simpleProductSave: post<{ id: string; source: string }, SimpleProductForm[]>(SIMPLE + 'simpleProductSave'),
  simpleProductDelete: postForm<{ simpleProductFormId: string }, void>(SIMPLE + 'simpleProductDelete'),
  /** Adds the product whose package carries the code. */
  selectByScan: getToChange<{ lawTypeCode: string; qrLink: string; simpleProcedureId: string }, void>(
    SIMPLE + 'selectByScan',
  ),
  /**
   * The four operations `identify…` read a photo of a package or a licence, and add what it says to the case. A new
   * photo of the same kind of licence replaces the former one.
   */
  identifyProduct: postFile<PhotoToRead, void>(SIMPLE + 'identifyProduct'),
  identifyDrivingLicense: postFile<PhotoToRead, void>(SIMPLE + 'identifyDrivingLicense'),
  identifyVehicleLicense: postFile<PhotoToRead, void>(SIMPLE + 'identifyVehicleLicense'),
  identifyFishingLicense: postFile<PhotoToRead, void>(SIMPLE + 'identifyFishingLicense'),

  /**
   * The next four operations read and change single products of a case, the same that `simpleProductFormList` lists.
   */
  detailSimpleProduct: get<{ id: string }, SimpleProduct>(SIMPLE + 'detailSimpleProduct'),
  saveSimpleProduct: post<NewSimpleProduct, void>(SIMPLE + 'saveSimpleProduct', {
    refusals: { A0507: '您已添加过此产品' },
  }),
  modifySimpleProduct: post<Omit<SimpleProduct, 'onsitePunishId'> & { simpleProcedureId: string }, void>(
    SIMPLE + 'modifySimpleProduct',
  ),
  deleteSimpleProduct: postForm<{ id: string }, void>(SIMPLE + 'deleteSimpleProduct', {
    refusals: { A0420: '您没有权限删除' },
  }),

  /**
   * The articles and the standards of discretion for an illegal act. The `type` of an article, here and in
   * `saveDefineIllegal`: 1 the act violates it, 2 the penalty rests on it.
   */
  queryDetailByEhaviorId: get<
    { lawEhaviorId: string },
    { rulationsVOList: (Partial<Clause> & { type: number })[]; discretionVOList: DiscretionStandard[] }
  >(PDT_PATH + '/app/law/lawEhavior/queryDetailByEhaviorId'),

  /** Answers the new act's id; `inspType` 2: products are involved, 1: none are. */
  saveDefineIllegal: post<
    {
      lawTypeCode: string
      lawEhaviorName: string
      lawEhaviorRegulationsDataList: { type: number; articleContent: string }[]
      lawEhaviorDiscretionDTo: { discretionContent: string }
      inspType: number
    },
    string
  >(PDT_PATH + '/app/law/lawEhavior/customSave'),
  /** The laws in force for a law type. */
  getLawList: get<{ lawType: string }, LawOption[]>(LAWS + 'lawList'),
  /** The articles of one of these laws. */
  getIllegalList: get<{ id: string }, { lawRegulationsDataVOList: LawArticle[] }>(LAWS + 'querySortById'),
  /** The articles that hold a text, of all laws in force for a law type. */
  getIllegalPage: get<{ current: number; searchKey: string; lawTypeCode: string }, Page<LawArticle>>(
    LAWS + 'listSizeNotBook',
    { history: 'lawRegulations' },
  ),

  /** Binds a case to a task of a work plan; empty ids release it. */
  chooseWorkPlan: post<{ id: string; workPlanId: string; taskAssignId: string }, void>(
    LAW_PATH + '/app/onsite/punish/chooseWorkPlan',
  ),
  /** What a new case takes over from one object of a task. */
  taskAssignToGpOnsitePunish: post<
    { checkPersonIds: string; checkObjectId: string; workPlanId: string; taskAssignId: string },
    CaseChange & DirectoryCodes
  >(LAW_PATH + '/onsite/punish/taskAssignToGpOnsitePunish'),
  /** The ids of the cases that `newList` lists. With a `checklistId`, only of those that came of that inspection. */
  list: get<PageQuery & { searchKey?: string; checklistId?: string }, Page<{ id: string }>>(
    LAW_PATH + '/app/onsite/punish/list',
  ),
}

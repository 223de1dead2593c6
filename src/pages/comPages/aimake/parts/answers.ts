import type { AiButton, AiModule } from '@/api/assistant'
import { proofSiterecordApi } from '@/api/case/siteRecord'
import { lawTypeApi } from '@/api/lawType'
import { onsitePunishApi } from '@/api/onsitePunish'
import { ok } from '@/api/operation'
import { changeDocument, mayChangeSigned, SAVED_STATUS } from '@/components/case/mayChangeSigned'
import { lawPersons } from '@/components/case/record'
import { objectOf } from '@/components/checkObject/party'
import type { Control } from '@/components/form/server/fields'
import { emptiedSignatures, kindOf, signaturesOn } from '@/rules/documentKinds'
import { clauseToOnsite } from '@/rules/onsitePenalty'
import { VIOLATED } from '@/rules/penaltyClauses'
import { productAnswer } from '@/rules/products'
import { currentCase, caseReference, caseReferenceFor } from '@/services/openCase'
import { succeedOrTip, tipFailure } from '@/services/operations'
import { choose } from '@/stack'
import { tip, withLoading } from '@/utils/tipTool'
import { GENERATION, type Answer } from './dialog'

/** How the officer answers each kind of question. Some answers are also saved in the case or record at once. */

/** A question, and the button by which the officer answers it. */
interface AskedQuestion {
  /** What the text is for; here a fine on the spot (`gp_onsite`) or a record on site. */
  aiModule: AiModule
  /** The case or the record on site that the text is for. */
  id: string
  button: AiButton
  /** The values of the question's form by the `model` of their items, and the items themselves as `item`. */
  form: Record<string, unknown>
}

interface AnswerKind {
  /** The widget for the only item of the question's form. */
  control?: Control
  /** Runs when a button other than "skip" is tapped. Without an answer the question stays open. */
  press?(asked: AskedQuestion): Promise<Answer | undefined>
  /**
   * What becomes of words that the officer types:
   * - true: they are the answer
   * - a function: it saves them, and then they are the answer
   * - "request": they are a request to the model
   *
   * Without `typed`, the question is answered by its buttons only.
   */
  typed?: true | ((text: string, id: string) => Promise<boolean>) | 'request'
}

const SAVE_FAILED = '保存失败'

/** The case of a fine on the spot; undefined, and the officer is told, if it doesn't come. */
async function readPenaltyCase(id: string) {
  const reply = await withLoading(onsitePunishApi.detail({ id }))
  if (ok(reply)) return reply.data
  tipFailure(reply, '查询失败')
}

/** The code of the law type of the case; undefined if the case doesn't come. */
const lawTypeOf = async ({ aiModule, id }: AskedQuestion) =>
  aiModule === 'gp_onsite' ? (await readPenaltyCase(id))?.lawTypeCode : (currentCase()?.lawTypeCode ?? '')

async function chooseAct({ id }: AskedQuestion) {
  const penaltyCase = await readPenaltyCase(id)
  if (!penaltyCase) return
  const { lawTypeCode, lawEhaviorId, lawEhaviorName } = penaltyCase
  const chosenActs = lawEhaviorId ? [{ lawEhaviorId, lawEhaviorName, classifyId: '', classifyName: '' }] : []
  // By `single` exactly one act can be chosen. The page saves it in the fine itself.
  const args = { lawTypeCode, onsitePunishId: id, single: 1 }
  const acts = await choose('pages/comPages/checkUnlawful/index', args, chosenActs)
  const act = acts?.[0]
  return act && { text: act.lawEhaviorName, data: act }
}

async function chooseClauses({ id }: AskedQuestion) {
  const penaltyCase = await readPenaltyCase(id)
  if (!penaltyCase) return
  const args = { lawTypeCode: penaltyCase.lawTypeCode, from: VIOLATED }
  const clauses = await choose('pages/summaryProcedure/punishContent/punishSearch', args, [])
  if (!clauses?.length) return
  const lawList = clauses.map(clauseToOnsite)
  if (!(await succeedOrTip(onsitePunishApi.saveViolationItem({ id, lawList }), '保存违法条款失败'))) return
  return { text: clauses.map(({ lawName, articleNo }) => lawName + articleNo).join(''), data: clauses }
}

/**
 * Saves a violated clause that the officer typed, in place of those that the fine had. It has only words, and no
 * article.
 */
function saveTypedClause(dataContent: string, id: string) {
  const article = { dataId: '', dataLawName: '', dataArticleNo: '', dataArticleContent: '' }
  const lawList = [{ ...article, dataContent, dataType: VIOLATED }]
  return succeedOrTip(onsitePunishApi.saveViolationItem({ id, lawList }), SAVE_FAILED)
}

/**
 * The case of a record on site, in which the products found there are stored: an investigation, or a case of the simple
 * procedure, which is named by `onsitePunishId`.
 */
function caseOfRecord() {
  const { gpId, simpleProcedureId } = caseReference()
  return gpId ? { gpId } : { onsitePunishId: simpleProcedureId }
}

async function chooseProduct(asked: AskedQuestion) {
  const { aiModule, id } = asked
  const lawTypeCode = await lawTypeOf(asked)
  if (lawTypeCode === undefined) return
  const product = await choose('pages/comPages/checkPro/index', { use: 'penalty', lawTypeCode })
  if (!product) return
  const saving =
    aiModule === 'gp_onsite'
      ? onsitePunishApi.gpOnsiteProductSave({ ...product, onsitePunishId: id })
      : proofSiterecordApi.saveProduct({ ...product, ...caseOfRecord(), gpProofSiterecordId: id })
  if (await succeedOrTip(saving, SAVE_FAILED)) return { text: productAnswer(product), data: product }
}

async function chooseRecordOfficers(id: string) {
  const reply = await withLoading(proofSiterecordApi.detail({ id }))
  if (!ok(reply)) return void tipFailure(reply, '查询失败')
  const kind = kindOf('siteRecord')
  const signatures = signaturesOn(kind, reply.data)
  // If the record is signed, the officer is asked whether it may change before he chooses, not after.
  if (!(await mayChangeSigned(...signatures))) return
  const chosen = await choose('pages/invesEvidence/checkRecord/checkPerson', {}, reply.data.lawUserDTOList)
  if (!chosen) return
  const change = {
    ...caseReferenceFor('siteRecord'),
    id,
    lawUserDTOList: lawPersons(chosen),
    ...(signatures.some(Boolean) && emptiedSignatures(kind)),
    status: SAVED_STATUS,
  }
  return (await succeedOrTip(proofSiterecordApi.save(change), SAVE_FAILED)) ? chosen : undefined
}

async function chooseOfficers({ aiModule, id }: AskedQuestion) {
  let chosen
  if (aiModule === 'gp_onsite') {
    const penaltyCase = await readPenaltyCase(id)
    if (!penaltyCase) return
    // This page saves the chosen officers itself.
    chosen = await choose('pages/summaryProcedure/checkPerson', { id }, penaltyCase.personList)
  } else {
    chosen = await chooseRecordOfficers(id)
  }
  return chosen && { text: chosen.map((one) => `${one.userName}（${one.lawNumber}）`).join('，') }
}

async function enterParty({ id }: AskedQuestion) {
  const penaltyCase = await readPenaltyCase(id)
  if (!penaltyCase) return
  const { gpOnsiteObject: storedParty } = penaltyCase
  // `isPenalty` says that the `id` is that of a fine on the spot, in which the page saves the party itself.
  const args = { id, objectId: storedParty?.checkObjectsDirectoryId, isPenalty: 1 }
  const entered = await choose('pages/invesEvidence/basicInfo/manualEntry', args, storedParty)
  if (!entered) return
  // The answer also names the party's types. The form has their codes, but their names only for a unit.
  const reply = await withLoading(lawTypeApi.findSystemDefList({}))
  const codes = entered.party.supervisesTypeCode.split(',')
  const types = ok(reply) ? reply.data.filter((type) => codes.includes(type.code)) : []
  const supervisesTypeNames = types.map((type) => type.shortName).join()
  const party = { ...objectOf(entered.party), supervisesTypeNames }
  // Here the text is the party's record. `answerText` puts it into words for the officer.
  return { text: party, data: party }
}

/** The value of a form with one item. If it is empty, the officer reads `missing`, and there is no answer. */
function typedLine({ form }: AskedQuestion, missing: string) {
  const { item: _, ...data } = form
  const text = String(Object.values(data)[0] ?? '').trim()
  if (text) return { text, data }
  tip(missing)
  return undefined
}

async function answerPlace(asked: AskedQuestion) {
  const line = typedLine(asked, '请输入或定位处罚地点')
  if (!line) return
  const { id } = asked
  if (await succeedOrTip(onsitePunishApi.savePunishLocation({ id, punishLocation: line.text }), SAVE_FAILED))
    return line
}

async function answerPartyName(asked: AskedQuestion) {
  const line = typedLine(asked, '请输入当事人')
  if (!line) return
  const { id, button } = asked
  const save = () =>
    succeedOrTip(proofSiterecordApi.saveLitigantName({ id, litigantName: line.text }), SAVE_FAILED)
  const isSaved = await changeDocument('siteRecord', id, save)
  // The button's words are stored as the text. The dialog shows the name in their place (`answerText`).
  return isSaved ? { text: button.name, data: line.data } : undefined
}

const wordsOnly: AnswerKind = { typed: true }
/** Answered by a form, whose values are the answer as they are. */
const formAnswer: AnswerKind = { press: async (asked) => ({ text: asked.form, data: asked.form }) }

/** By the `questionCode` of the question. */
export const answerKinds: Record<string, AnswerKind | undefined> = {
  behavior: { press: chooseAct, typed: true },
  legalProvision: { press: chooseClauses, typed: saveTypedClause },
  goods: { press: chooseProduct },
  lawUser: { press: chooseOfficers },
  litigant: { press: enterParty },

  address: { control: 'place', press: answerPlace },
  illegalAddress: { control: 'place', press: async (asked) => typedLine(asked, '请输入或定位违法地点') },
  illegalPerson: { press: answerPartyName },
  currentTime: { control: 'datetime', press: async (asked) => typedLine(asked, '请选择时间') },

  buy: formAnswer,
  sale: formAnswer,
  driverLicense: formAnswer,
  farmMachinery: formAnswer,
  fishingBoat: formAnswer,

  supplement: wordsOnly,
  fullUnitName: wordsOnly,
  fishingTool: wordsOnly,
  fishingHarvest: wordsOnly,
  goodsPosition: wordsOnly,
  place: wordsOnly,
  certificateInfo: wordsOnly,
  evidence: wordsOnly,

  [GENERATION]: { typed: 'request' },
}

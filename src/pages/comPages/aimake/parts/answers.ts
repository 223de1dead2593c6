import type { AiButton, AiModule } from '@/api/assistant'
import { proofSiterecordApi } from '@/api/case/siteRecord'
import { lawTypeApi } from '@/api/lawType'
import { onsitePunishApi } from '@/api/onsitePunish'
import { ok, type Envelope } from '@/api/operation'
import { changeDocument } from '@/components/case/mayChangeSigned'
import { lawPersons } from '@/components/case/record'
import { objectOf } from '@/components/checkObject/party'
import type { Control } from '@/components/form/server/fields'
import { clauseToOnsite } from '@/rules/onsitePenalty'
import { VIOLATED } from '@/rules/penaltyClauses'
import { productAnswer } from '@/rules/products'
import { currentCase, caseReference, caseReferenceFor } from '@/services/openCase'
import { tipFailure } from '@/services/operations'
import { choose } from '@/stack'
import { tip, withLoading } from '@/utils/tipTool'
import { GENERATION, type Answer } from './dialog'

/** How each kind of question is answered, and what the case learns from it at once. */

interface AskedQuestion {
  aiModule: AiModule
  /** Of the case or the record that the text is for. */
  id: string
  button: AiButton
  /** What its form says, and by the models of its items. */
  form: Record<string, unknown>
}

interface AnswerKind {
  /** Draws the only item of its form. */
  control?: Control
  /** A button other than "skip": undefined while the question stays open. */
  press?(asked: AskedQuestion): Promise<Answer | undefined>
  /** Words are an answer, once that was done with them; or a request to the model. */
  typed?: true | ((text: string, id: string) => Promise<boolean>) | 'request'
}

async function hasSaved(request: Promise<Envelope>, failure = '保存失败') {
  const reply = await withLoading(request)
  if (!ok(reply)) tipFailure(reply, failure)
  return ok(reply)
}

/** The case of a fine on the spot, from which choosers begin. */
async function readPenaltyCase(id: string) {
  const reply = await withLoading(onsitePunishApi.detail({ id }))
  if (ok(reply)) return reply.data
  tipFailure(reply, '查询失败')
}

const lawTypeOf = async ({ aiModule, id }: AskedQuestion) =>
  aiModule === 'gp_onsite' ? (await readPenaltyCase(id))?.lawTypeCode : (currentCase()?.lawTypeCode ?? '')

async function chooseAct({ id }: AskedQuestion) {
  const held = await readPenaltyCase(id)
  if (!held) return
  const { lawTypeCode, lawEhaviorId, lawEhaviorName } = held
  const before = lawEhaviorId ? [{ lawEhaviorId, lawEhaviorName, classifyId: '', classifyName: '' }] : []
  const about = { lawTypeCode, onsitePunishId: id, single: 1 }
  const [act] = (await choose('pages/comPages/checkUnlawful/index', about, before)) ?? []
  return act && { text: act.lawEhaviorName, data: act }
}

async function chooseClauses({ id }: AskedQuestion) {
  const held = await readPenaltyCase(id)
  if (!held) return
  const about = { lawTypeCode: held.lawTypeCode, from: VIOLATED }
  const data = await choose('pages/summaryProcedure/punishContent/punishSearch', about, [])
  if (!data?.length) return
  const lawList = data.map(clauseToOnsite)
  if (!(await hasSaved(onsitePunishApi.saveViolationItem({ id, lawList }), '保存违法条款失败'))) return
  return { text: data.map(({ lawName, articleNo }) => lawName + articleNo).join(''), data }
}

function typeClause(dataContent: string, id: string) {
  const article = { dataId: '', dataLawName: '', dataArticleNo: '', dataArticleContent: '' }
  const lawList = [{ ...article, dataContent, dataType: VIOLATED }]
  return hasSaved(onsitePunishApi.saveViolationItem({ id, lawList }))
}

/** A record on site belongs to an investigation or to a case of the simple procedure. */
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
  const request =
    aiModule === 'gp_onsite'
      ? onsitePunishApi.gpOnsiteProductSave({ ...product, onsitePunishId: id })
      : proofSiterecordApi.saveProduct({ ...product, ...caseOfRecord(), gpProofSiterecordId: id })
  if (await hasSaved(request)) return { text: productAnswer(product), data: product }
}

async function chooseRecordOfficers(id: string) {
  const reply = await withLoading(proofSiterecordApi.detail({ id }))
  if (!ok(reply)) return void tipFailure(reply, '查询失败')
  const chosen = await choose('pages/invesEvidence/checkRecord/checkPerson', {}, reply.data.lawUserDTOList)
  if (!chosen) return
  const change = { ...caseReferenceFor('siteRecord'), id, lawUserDTOList: lawPersons(chosen), status: 2 }
  return (await hasSaved(proofSiterecordApi.save(change))) ? chosen : undefined
}

async function chooseOfficers({ aiModule, id }: AskedQuestion) {
  let chosen
  if (aiModule === 'gp_onsite') {
    const held = await readPenaltyCase(id)
    if (!held) return
    chosen = await choose('pages/summaryProcedure/checkPerson', { id }, held.personList)
  } else {
    // Asked first, so that nothing chosen is lost by a "no".
    chosen = await changeDocument('siteRecord', id, () => chooseRecordOfficers(id))
  }
  return chosen && { text: chosen.map((one) => `${one.userName}（${one.lawNumber}）`).join('，') }
}

async function enterParty({ id }: AskedQuestion) {
  const held = await readPenaltyCase(id)
  if (!held) return
  const { gpOnsiteObject: party } = held
  const about = { id, objectId: party?.checkObjectsDirectoryId, isPenalty: 1 }
  const entered = await choose('pages/invesEvidence/basicInfo/manualEntry', about, party)
  if (!entered) return
  const types = await withLoading(lawTypeApi.findSystemDefList({}))
  const codes = entered.party.supervisesTypeCode.split(',')
  const named = ok(types) ? types.data.filter((type) => codes.includes(type.code)) : []
  const supervisesTypeNames = named.map((type) => type.shortName).join()
  const text = { ...objectOf(entered.party), supervisesTypeNames }
  return { text, data: text }
}

/** The only line of a form, which must say something. */
function typedLine({ form }: AskedQuestion, missing: string) {
  const { item: _, ...data } = form
  const text = String(Object.values(data)[0] ?? '').trim()
  if (!text) tip(missing)
  return text ? { text, data } : undefined
}

async function answerPlace(asked: AskedQuestion) {
  const line = typedLine(asked, '请输入或定位处罚地点')
  if (!line) return
  const { id } = asked
  if (await hasSaved(onsitePunishApi.savePunishLocation({ id, punishLocation: line.text }))) return line
}

async function answerPartyName(asked: AskedQuestion) {
  const line = typedLine(asked, '请输入当事人')
  if (!line) return
  const { id, button } = asked
  const save = () => hasSaved(proofSiterecordApi.saveLitigantName({ id, litigantName: line.text }))
  return (await changeDocument('siteRecord', id, save)) ? { ...line, text: button.name } : undefined
}

const wordsOnly: AnswerKind = { typed: true }
const formAnswer: AnswerKind = { press: async (asked) => ({ text: asked.form, data: asked.form }) }

export const answerKinds: Record<string, AnswerKind | undefined> = {
  behavior: { press: chooseAct, typed: true },
  legalProvision: { press: chooseClauses, typed: typeClause },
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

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

interface Asked {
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
  press?(asked: Asked): Promise<Answer | undefined>
  /** Words are an answer, once that was done with them; or a request to the model. */
  typed?: true | ((text: string, id: string) => Promise<boolean>) | 'request'
}

async function kept(request: Promise<Envelope>, failure = '保存失败') {
  const reply = await withLoading(request)
  if (!ok(reply)) tipFailure(reply, failure)
  return ok(reply)
}

/** The case of a fine on the spot, from which choosers begin. */
async function penaltyCase(id: string) {
  const reply = await withLoading(onsitePunishApi.detail({ id }))
  if (ok(reply)) return reply.data
  tipFailure(reply, '查询失败')
}

const lawTypeOf = async ({ aiModule, id }: Asked) =>
  aiModule === 'gp_onsite' ? (await penaltyCase(id))?.lawTypeCode : (currentCase()?.lawTypeCode ?? '')

async function chooseAct({ id }: Asked) {
  const held = await penaltyCase(id)
  if (!held) return
  const { lawTypeCode, lawEhaviorId, lawEhaviorName } = held
  const before = lawEhaviorId ? [{ lawEhaviorId, lawEhaviorName, classifyId: '', classifyName: '' }] : []
  const about = { lawTypeCode, onsitePunishId: id, single: 1 }
  const [act] = (await choose('pages/comPages/checkUnlawful/index', about, before)) ?? []
  return act && { text: act.lawEhaviorName, data: act }
}

async function chooseClauses({ id }: Asked) {
  const held = await penaltyCase(id)
  if (!held) return
  const about = { lawTypeCode: held.lawTypeCode, from: VIOLATED }
  const data = await choose('pages/summaryProcedure/punishContent/punishSearch', about, [])
  if (!data?.length) return
  const lawList = data.map(clauseToOnsite)
  if (!(await kept(onsitePunishApi.saveViolationItem({ id, lawList }), '保存违法条款失败'))) return
  return { text: data.map(({ lawName, articleNo }) => lawName + articleNo).join(''), data }
}

function typeClause(dataContent: string, id: string) {
  const article = { dataId: '', dataLawName: '', dataArticleNo: '', dataArticleContent: '' }
  const lawList = [{ ...article, dataContent, dataType: VIOLATED }]
  return kept(onsitePunishApi.saveViolationItem({ id, lawList }))
}

/** A record on site belongs to an investigation or to a case of the simple procedure. */
function caseOfRecord() {
  const { gpId, simpleProcedureId } = caseReference()
  return gpId ? { gpId } : { onsitePunishId: simpleProcedureId }
}

async function chooseProduct(asked: Asked) {
  const { aiModule, id } = asked
  const lawTypeCode = await lawTypeOf(asked)
  if (lawTypeCode === undefined) return
  const product = await choose('pages/comPages/checkPro/index', { use: 'penalty', lawTypeCode })
  if (!product) return
  const request =
    aiModule === 'gp_onsite'
      ? onsitePunishApi.gpOnsiteProductSave({ ...product, onsitePunishId: id })
      : proofSiterecordApi.saveProduct({ ...product, ...caseOfRecord(), gpProofSiterecordId: id })
  if (await kept(request)) return { text: productAnswer(product), data: product }
}

async function chooseRecordOfficers(id: string) {
  const reply = await withLoading(proofSiterecordApi.detail({ id }))
  if (!ok(reply)) return void tipFailure(reply, '查询失败')
  const chosen = await choose('pages/invesEvidence/checkRecord/checkPerson', {}, reply.data.lawUserDTOList)
  if (!chosen) return
  const change = { ...caseReferenceFor('siteRecord'), id, lawUserDTOList: lawPersons(chosen), status: 2 }
  return (await kept(proofSiterecordApi.save(change))) ? chosen : undefined
}

async function chooseOfficers({ aiModule, id }: Asked) {
  let chosen
  if (aiModule === 'gp_onsite') {
    const held = await penaltyCase(id)
    if (!held) return
    chosen = await choose('pages/summaryProcedure/checkPerson', { id }, held.personList)
  } else {
    // Asked first, so that nothing chosen is lost by a "no".
    chosen = await changeDocument('siteRecord', id, () => chooseRecordOfficers(id))
  }
  return chosen && { text: chosen.map((one) => `${one.userName}（${one.lawNumber}）`).join('，') }
}

async function enterParty({ id }: Asked) {
  const held = await penaltyCase(id)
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
function lineOf({ form }: Asked, missing: string) {
  const { item: _, ...data } = form
  const text = String(Object.values(data)[0] ?? '').trim()
  if (!text) tip(missing)
  return text ? { text, data } : undefined
}

async function place(asked: Asked) {
  const line = lineOf(asked, '请输入或定位处罚地点')
  if (!line) return
  const { id } = asked
  if (await kept(onsitePunishApi.savePunishLocation({ id, punishLocation: line.text }))) return line
}

async function partyName(asked: Asked) {
  const line = lineOf(asked, '请输入当事人')
  if (!line) return
  const { id, button } = asked
  const save = () => kept(proofSiterecordApi.saveLitigantName({ id, litigantName: line.text }))
  return (await changeDocument('siteRecord', id, save)) ? { ...line, text: button.name } : undefined
}

const words: AnswerKind = { typed: true }
const form: AnswerKind = { press: async (asked) => ({ text: asked.form, data: asked.form }) }

export const answerKinds: Record<string, AnswerKind | undefined> = {
  behavior: { press: chooseAct, typed: true },
  legalProvision: { press: chooseClauses, typed: typeClause },
  goods: { press: chooseProduct },
  lawUser: { press: chooseOfficers },
  litigant: { press: enterParty },

  address: { control: 'place', press: place },
  illegalAddress: { control: 'place', press: async (asked) => lineOf(asked, '请输入或定位违法地点') },
  illegalPerson: { press: partyName },
  currentTime: { control: 'datetime', press: async (asked) => lineOf(asked, '请选择时间') },

  buy: form,
  sale: form,
  driverLicense: form,
  farmMachinery: form,
  fishingBoat: form,

  supplement: words,
  fullUnitName: words,
  fishingTool: words,
  fishingHarvest: words,
  goodsPosition: words,
  place: words,
  certificateInfo: words,
  evidence: words,

  [GENERATION]: { typed: 'request' },
}

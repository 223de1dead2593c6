import {
  gpBasicApi,
  proofCaseApi,
  type CaseAct,
  type CaseParty,
  type CaseRecord,
  type LawPerson,
} from '@/api/case/investigation'
import { partyName } from '@/rules/checkObject'
import { documentKinds, kindOf } from '@/rules/documentKinds'
import { sealStates } from '@/rules/sealProcess'
import { acts } from '../../sample/laws'
import { pick, scatteredTime, scatteredDay, serial, times } from '../../sample/tools'
import { answer, num, page, refuse } from '../../server/answer'
import { collection } from '../../server/collection'
import { latestFirst, now } from '../../server/now'
import { refuseUnlessMayChange, refuseUnlessMayDelete, showUpdateFor } from '../../server/rights'
import { accounts, type Account } from '../accounts'
import { objectsLookedAfter } from '../checkObject'
import { lawTypes } from '../lawType'
import { sheetsOfCase } from '../workflow/sheets'
import { countDocuments, documentsOfCase, removeDocuments } from './caseDocuments'
import { countyInvestigations, type CountyCase } from './countyCases'
import { requireCaseInfo, addCaseFinder } from './caseInfo'
import {
  caseActOf,
  caseOfficerOf,
  noParty,
  requireAllOfUnit,
  partyFromObject,
  partyWithoutForeignReference,
  moveTypedNameToPerson,
} from './party'
import { addProductIfMissing, caseProducts } from './products'

/** What else the app gets about an investigation is worked out from these fields. */
export interface Investigation extends CaseParty {
  gpId: string
  unitId: string
  createById: string
  createTime: string
  caseName: string
  lawTypeCode: string
  userList: LawPerson[]
  ehaviorList: CaseAct[]
  checklistId: string
}

/** By the ids of two units, the ids of the officers who handle their sample cases. */
const officersOf = { 101: ['1', '2'], 102: ['11', '12'] }

/** The number of sample cases of these two units. The bench asks for thousands. */
const SAMPLES = Math.max(13, Number(process.env.CASE_ROWS) || 0)

const earliestFirst = (a: Investigation, b: Investigation) => latestFirst(b.createTime, a.createTime)

const countyCase = (one: CountyCase): Investigation => ({
  ...one.party,
  gpId: one.id,
  unitId: one.unitId,
  createById: '',
  createTime: one.createTime,
  caseName: `${partyName(one.party)}涉嫌${one.act.name}案`,
  lawTypeCode: one.act.type,
  userList: one.officers,
  ehaviorList: [caseActOf(one.act.id)!],
  checklistId: '',
})

export const investigations = collection<Investigation>(
  'investigations',
  () => [
    ...times(SAMPLES, (i) => {
      // Every third case belongs to the second unit, and every seventh one is of last year.
      const timeOfDay = `10:${serial(i % 60, 2)}:00`
      const createTime =
        i % 7 === 6 ? `${scatteredDay(-1, i, '-')} ${timeOfDay}` : scatteredTime(i, timeOfDay)
      const unitId = i % 3 === 2 ? 102 : 101
      const act = pick(acts, i * 3)
      const party = partyFromObject(pick(objectsLookedAfter(accounts.get(officersOf[unitId][0])!), i + 5))
      return {
        ...party,
        gpId: String(i + 1),
        unitId: String(unitId),
        createById: officersOf[unitId][0],
        createTime,
        caseName: `${partyName(party)}涉嫌${act.name}案`,
        lawTypeCode: act.type,
        userList: officersOf[unitId].map(caseOfficerOf),
        ehaviorList: [caseActOf(act.id)!],
        checklistId: '',
      }
    }).sort(earliestFirst),
    ...countyInvestigations().map(countyCase).sort(earliestFirst),
  ],
  'gpId',
)

addCaseFinder('gpId', (id) => {
  const record = investigations.get(id)
  if (!record) return undefined
  return {
    gpId: record.gpId,
    simpleProcedureId: '',
    unitId: record.unitId,
    createById: record.createById,
    createTime: record.createTime,
    officers: record.userList,
    lawTypeCode: record.lawTypeCode,
    caseName: record.caseName,
    party: record,
    acts: record.ehaviorList.map((act) => act.lawEhaviorName),
  }
})

/**
 * The id of a case's basic record, which the app gets and sends beside `gpId`. The two differ, so that it shows when a
 * screen mixes them up.
 */
const basicId = (gpId: string) => `9${gpId}`

const joinTexts = (texts: (string | undefined)[]) => texts.filter(Boolean).join(',')

/** Some contents go under several names, for the screens that read them. */
function shownCase(one: Investigation, user: Account): CaseRecord {
  const type = lawTypes.find(({ code }) => code === one.lawTypeCode)
  const products = caseProducts.where('gpId', one.gpId)
  return {
    ...one,
    id: basicId(one.gpId),
    lawName: one.caseName,
    objectName: partyName(one),
    lawType: type?.shortName ?? '',
    lawTypeName: type?.fullName ?? '',
    lawEhaviorId: joinTexts(one.ehaviorList.map((act) => act.lawEhaviorId)),
    lawEhaviors: joinTexts(one.ehaviorList.map((act) => act.lawEhaviorName)),
    productNames: joinTexts(products.map((product) => product.name)),
    lawUserNameStr: joinTexts(one.userList.map((officer) => officer.userName)),
    productList: products,
    productVOList: products,
    showUpdate: showUpdateFor(requireCaseInfo(one, user), user),
  }
}

/** Ends the operation if the officer is of another unit. */
function requireInvestigation(gpId: string, user: Account) {
  requireCaseInfo({ gpId }, user)
  return investigations.get(gpId)!
}

answer(proofCaseApi.gpProofList, ({ params, user }) => {
  const searchKey = (params.searchKey ?? '').trim()
  // The collection has its records in the order in which they were begun, and the list shows the latest first.
  const latestCases = investigations.where('unitId', user.unitId).reverse()
  const matches = latestCases.filter(
    (one) =>
      (!params.checklistId || one.checklistId === params.checklistId) &&
      (!searchKey || `${one.caseName}\n${partyName(one)}`.includes(searchKey)),
  )
  return page(matches, params, (one) => ({
    id: one.gpId,
    caseName: one.caseName || partyName(one),
    createTime: one.createTime,
    createById: one.createById,
  }))
})

answer(proofCaseApi.gpProofListDel, ({ params, user }) => {
  for (const gpId of params.ids.split(',')) {
    const caseInfo = requireCaseInfo({ gpId }, user)
    refuseUnlessMayDelete(user, caseInfo)
    const documents = documentsOfCase(caseInfo).flatMap(({ records }) => records)
    if (documents.some((one) => one.examineStatus === sealStates.running))
      refuse('存在审批中的文书，不能删除', 'A0508')
    // A case with approval sheets stays, because officers go on with these at the desktop. If the app's officer agrees
    // (`verifyElseWrit` 0), all its other documents are removed.
    const hasSheets = sheetsOfCase(gpId).length > 0
    if (hasSheets && num(params.verifyElseWrit ?? 1) !== 0) refuse('案件存在关联文书', 'A1007')
    removeDocuments(caseInfo)
    if (hasSheets) continue
    caseProducts.remove(caseProducts.where('gpId', gpId).map((one) => one.id))
    investigations.remove(gpId)
  }
})

answer(proofCaseApi.proofStatistics, ({ params, user }) => {
  const { caseName, gpId } = requireInvestigation(params.gpId, user)
  return { lawName: caseName, ...countDocuments(requireCaseInfo({ gpId }, user)) }
})

/** The kinds of documents that the page of an investigation lists, in its order. */
const categories = [
  'scenePhoto',
  'extractionSheet',
  'electronicRecord',
  'inquiry',
  'siteRecord',
  'sampling',
  'goodsList',
  'preservation',
  'sealDecision',
  'sealRecord',
  'delivery',
] as const satisfies (keyof typeof documentKinds)[]

answer(proofCaseApi.listAllApp, () => [
  { code: 'gp_proof', name: '案件基本信息' },
  ...categories.map((name) => {
    const { code, name: title } = kindOf(name)
    // This kind is named after a single item. Its page shows the sheet that the items make up.
    return { code, name: name === 'extractionSheet' ? '证据提取单' : title }
  }),
])

answer(gpBasicApi.gpProofDetail, ({ params, user }) =>
  shownCase(requireInvestigation(params.gpId, user), user),
)

const newInvestigation = (user: Account, checklistId = '') => ({
  unitId: user.unitId,
  createById: user.id,
  createTime: now(),
  caseName: '',
  userList: [caseOfficerOf(user.id)],
  ehaviorList: [],
  checklistId,
})

answer(gpBasicApi.gpProofSave, ({ params, user }) => {
  const stored = params.gpId ? requireInvestigation(params.gpId, user) : undefined
  if (stored) refuseUnlessMayChange(requireCaseInfo(stored, user), user)
  if (stored && params.userList && params.userList.length < 2) refuse('至少选择两个检查人员')

  const party = partyWithoutForeignReference(params, user)
  // A new case may have only a typed name instead of a party from the directory. It is taken for a person's name.
  const next: Partial<Investigation> = stored
    ? { ...stored, ...party }
    : { ...newInvestigation(user, params.checklistId), ...moveTypedNameToPerson({ ...noParty, ...party }) }

  // Every save sends the code of the law type that the officer's phone knows, but a colleague may have changed the type
  // since. For a stored case the code counts only if the type's name comes with it: then this officer changes the type.
  if ((!stored || params.lawType) && params.lawTypeCode) next.lawTypeCode = params.lawTypeCode
  const isOtherLawType = stored && next.lawTypeCode !== stored.lawTypeCode
  if (isOtherLawType) {
    // Acts and products belong to one law type, and the name of the case names the act.
    caseProducts.remove(caseProducts.where('gpId', stored.gpId).map((one) => one.id))
    next.ehaviorList = []
    next.caseName = ''
  }

  // An inspection that leads to a case sends its own officers along.
  const officers = params.userList ?? (stored ? undefined : params.personVOList)
  if (officers?.length) next.userList = requireAllOfUnit(officers, user)
  if (params.ehaviorList) next.ehaviorList = params.ehaviorList
  const { gpId } = investigations.save(next)

  // The app sends products with a new case, and again with a change if the first answer was lost. The case then has
  // them already, unless it has just lost them with its law type.
  if (!stored || isOtherLawType)
    for (const product of params.productVOList ?? []) addProductIfMissing({ ...product, gpId }, user)
  return { gpId }
})

answer(gpBasicApi.updateCaseName, ({ params, user }) => {
  const { gpId } = requireInvestigation(params.gpId, user)
  refuseUnlessMayChange(requireCaseInfo({ gpId }, user), user)
  investigations.save({ gpId, caseName: params.caseName.trim() })
})

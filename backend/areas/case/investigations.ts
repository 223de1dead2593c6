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
import { acts } from '../../sample/laws'
import { dayAfterYears, pick, serial, times } from '../../sample/tools'
import { answer, num, page, refuse } from '../../server/answer'
import { collection } from '../../server/collection'
import { latestFirst, now } from '../../server/now'
import { refuseUnlessMayChange, refuseUnlessMayDelete, mayChange } from '../../server/rights'
import { accounts, type Account } from '../accounts'
import { supervisedObjects } from '../checkObject'
import { lawTypes } from '../lawType'
import { sheetsOfCase } from '../workflow/sheets'
import { countDocuments, documentsOfCase, removeDocuments } from './caseDocuments'
import { generalCountyCases, type CountyCase } from './countyCases'
import { readCaseInfo, addCaseFinder } from './caseInfo'
import {
  actOf,
  lawPerson,
  noParty,
  checkedOfficers,
  partyFromObject,
  acceptedParty,
  typedNameAsPerson,
} from './party'
import { addProduct, caseProducts } from './products'

/** As it is kept; what the app gets beside it follows from these fields. */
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

const officersOf = { 101: ['1', '2'], 102: ['11', '12'] }

/** How many cases there are when speed is measured. */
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
  ehaviorList: [actOf(one.act.id)!],
  checklistId: '',
})

export const investigations = collection<Investigation>(
  'investigations',
  () => [
    ...times(SAMPLES, (i) => {
      const unitId = i % 3 === 2 ? 102 : 101
      const act = pick(acts, i * 3)
      const party = partyFromObject(pick(supervisedObjects(accounts.get(officersOf[unitId][0])!), i + 5))
      return {
        ...party,
        gpId: String(i + 1),
        unitId: String(unitId),
        createById: officersOf[unitId][0],
        createTime: `${dayAfterYears(i % 7 === 6 ? -1 : 0, i, '-')} 10:${serial(i % 60, 2)}:00`,
        caseName: `${partyName(party)}涉嫌${act.name}案`,
        lawTypeCode: act.type,
        userList: officersOf[unitId].map(lawPerson),
        ehaviorList: [actOf(act.id)!],
        checklistId: '',
      }
    }).sort(earliestFirst),
    ...generalCountyCases().map(countyCase).sort(earliestFirst),
  ],
  'gpId',
)
addCaseFinder('gpId', (id) => {
  const one = investigations.get(id)
  return (
    one && {
      ...one,
      simpleProcedureId: '',
      officers: one.userList,
      party: one,
      acts: one.ehaviorList.map((act) => act.lawEhaviorName),
    }
  )
})

/** The basic record of a case is known under an id of its own. */
const basicId = (gpId: string) => `9${gpId}`

const joined = (texts: (string | undefined)[]) => texts.filter(Boolean).join(',')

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
    lawEhaviorId: joined(one.ehaviorList.map((act) => act.lawEhaviorId)),
    lawEhaviors: joined(one.ehaviorList.map((act) => act.lawEhaviorName)),
    productNames: joined(products.map((product) => product.name)),
    lawUserNameStr: joined(one.userList.map((officer) => officer.userName)),
    productList: products,
    productVOList: products,
    showUpdate: mayChange(readCaseInfo(one, user), user) ? 1 : 2,
  }
}

function existing(gpId: string, user: Account) {
  readCaseInfo({ gpId }, user)
  return investigations.get(gpId)!
}

answer(proofCaseApi.gpProofList, ({ params, user }) => {
  const key = (params.searchKey ?? '').trim()
  // They lie in the order in which they were begun.
  const found = investigations
    .where('unitId', user.unitId)
    .reverse()
    .filter(
      (one) =>
        (!params.checklistId || one.checklistId === params.checklistId) &&
        (!key || `${one.caseName}\n${partyName(one)}`.includes(key)),
    )
  return page(found, params, (one) => ({
    id: one.gpId,
    caseName: one.caseName || partyName(one),
    createTime: one.createTime,
    createById: one.createById,
  }))
})

answer(proofCaseApi.gpProofListDel, ({ params, user }) => {
  for (const gpId of params.ids.split(',')) {
    const caseInfo = readCaseInfo({ gpId }, user)
    refuseUnlessMayDelete(user, caseInfo)
    if (documentsOfCase(caseInfo).some(({ records }) => records.some((one) => one.examineStatus === 2)))
      refuse('存在审批中的文书，不能删除', 'A0508')
    // What was begun at the desktop stands on the case: then only what the app wrote can go.
    const related = sheetsOfCase(gpId).length > 0
    if (related && num(params.verifyElseWrit ?? 1) !== 0) refuse('案件存在关联文书', 'A1007')
    removeDocuments(caseInfo)
    if (related) continue
    caseProducts.remove(caseProducts.where('gpId', gpId).map((one) => one.id))
    investigations.remove(gpId)
  }
})

answer(proofCaseApi.proofStatistics, ({ params, user }) => {
  const { caseName, gpId } = existing(params.gpId, user)
  return { lawName: caseName, ...countDocuments(readCaseInfo({ gpId }, user)) }
})

/** In the order in which the hub shows them. */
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
    return { code, name: name === 'extractionSheet' ? '证据提取单' : title }
  }),
])

answer(gpBasicApi.gpProofDetail, ({ params, user }) => shownCase(existing(params.gpId, user), user))

answer(gpBasicApi.gpProofSave, ({ params, user }) => {
  const known = params.gpId ? existing(params.gpId, user) : undefined
  if (known) refuseUnlessMayChange(readCaseInfo(known, user), user)
  if (known && params.userList && params.userList.length < 2) refuse('至少选择两个检查人员')
  const sent = acceptedParty(params, user)
  const list = params.userList ?? (known ? undefined : params.personVOList)
  // Every save names the law type that its officer saw; who changes it sends its name too.
  const lawTypeCode = !known || params.lawType ? params.lawTypeCode : undefined
  /** What is suspected, of which products, and the name that says so belong to one law type. */
  const retyped = known && !!lawTypeCode && lawTypeCode !== known.lawTypeCode
  if (retyped) caseProducts.remove(caseProducts.where('gpId', known.gpId).map((one) => one.id))
  const saved = investigations.save({
    ...(known ?? {
      unitId: user.unitId,
      createById: user.id,
      createTime: now(),
      caseName: '',
      userList: [lawPerson(user.id)],
      ehaviorList: [],
      checklistId: params.checklistId ?? '',
    }),
    ...(known ? sent : typedNameAsPerson({ ...noParty, ...sent })),
    ...(lawTypeCode && { lawTypeCode }),
    ...(retyped && { ehaviorList: [], caseName: '' }),
    ...(list?.length && { userList: checkedOfficers(list, user) }),
    ...(params.ehaviorList && { ehaviorList: params.ehaviorList }),
  })
  if (!known || retyped)
    for (const product of params.productVOList ?? []) addProduct({ ...product, gpId: saved.gpId }, user)
  return { gpId: saved.gpId }
})

answer(gpBasicApi.updateCaseName, ({ params, user }) => {
  const { gpId } = existing(params.gpId, user)
  refuseUnlessMayChange(readCaseInfo({ gpId }, user), user)
  investigations.save({ gpId, caseName: params.caseName.trim() })
})

import { opinionLevels, sheetOperations, type ApprovalSheet, type OpinionLevel } from '@/api/approvalSheet'
import type { CaseParty } from '@/api/case/investigation'
import { partyAddress, partyCreditCode, partyMobile, partyName } from '@/rules/checkObject'
import {
  approvalSheets,
  sheetPathParams,
  sheetPath,
  sheetTable,
  type SheetCode,
} from '@/rules/approvalSheets'
import { paddedDayText } from '@/rules/penaltySentence'
import { approvedSample, begunAt, sampleCases } from '../../sample/approvals'
import { unprintableSigns } from '../../documents/letters'
import { approvalLayouts } from '../../documents/papers/approvalLayouts'
import { approvalPaper } from '../../documents/papers/approvalSheet'
import { requireFairLength, signedWords, type Paper } from '../../documents/papers/paper'
import { answer, forbid, refuse } from '../../server/answer'
import { collection } from '../../server/collection'
import { now } from '../../server/now'
import { refuseUnlessMayChange, requireSameUnit } from '../../server/rights'
import { accounts, type Account } from '../accounts'
import { wholeAddress, withWholeAddress } from '../area'
import { closedSheets } from '../case/countyCases'
import { findCaseInfo, type CaseInfo } from '../case/caseInfo'
import { storePaper, refuseUnlessPrintable, type PaperFile } from '../case/keptPaper'
import { partyFieldsOf } from '../case/party'
import { lawParam } from '../common'
import { dictionaries } from '../lawType'
import { units } from '../units'
import { approvedAt, kindOfProcess, onApproval, requireWaitingStep, type Instance } from './engine'
import { findProcessKind, stepOf } from './processes'

interface Sheet extends ApprovalSheet {
  unitId: string
  file?: PaperFile
  /** Sheets of earlier versions have this in place of `file`. */
  mark?: string
  /** What it says, once somebody has signed it. */
  words?: Paper
  voices: Voice[]
}

/** What one officer said; several may take a step together. */
interface Voice {
  level: OpinionLevel
  userId: string
  message: string
  sign: string
  /** Missing on sheets of earlier versions. */
  day?: string
}

const showsSignatures = (code: SheetCode, level: OpinionLevel) =>
  approvalLayouts[code].rows.some((row) => 'sign' in row && row.sign === `${level}Sign`)

/** How the opinions of a level stand on the sheet; only a signature that it shows says whose a single one is. */
function shownLevel(code: SheetCode, level: OpinionLevel, voices: Voice[], day = '') {
  const said = voices.filter((one) => one.level === level)
  const last = said.at(-1)
  const isTold = said.length === 1 && !!last?.sign && showsSignatures(code, level)
  const named = said.map(({ userId, message }) => `${accounts.get(userId)?.name}：${message}`)
  return {
    voices,
    [`${level}Opinion`]: isTold ? last.message : named.join('\n'),
    [`${level}Sign`]: said.flatMap(({ sign }) => sign || []).join(),
    [`${level}Time`]: last ? (last.day ?? day) : '',
  }
}

const codes = Object.keys(approvalSheets) as SheetCode[]

/** What a sheet copies from its case when it is begun. */
export function fieldsFromCase(caseInfo: CaseInfo) {
  const { party, acts, officers } = caseInfo
  const suspected = partyName(party) && acts.length ? `${partyName(party)}涉嫌${acts.join('、')}` : ''
  const facts = suspected && `${suspected}。`
  const names = officers.map((one) => one.userName).join('、')
  return {
    ...partyFieldsOf(party),
    companyName: lawParam(caseInfo.unitId, 'office_name'),
    lawUnit: units.get(caseInfo.unitId)?.name ?? '',
    caseName: caseInfo.caseName || (suspected && `${suspected}案`),
    caseTime: caseInfo.createTime,
    cause: acts.join('、'),
    briefcase: facts,
    illegalFacts: facts,
    lawFact: facts,
    litiName: partyName(party),
    litiLegalPerson: party.unitLegalPerson,
    litiMobile: partyMobile(party),
    litiIdCard: partyCreditCode(party) || party.personIdcard,
    litiAddress: wholeAddress(party.area, partyAddress(party)),
    lawUserDTOList: officers,
    lawUserNames: names,
    registrantNames: names,
    undertakeUser: names,
    updateTimeStr: paddedDayText(now()),
  }
}

const begun = (code: SheetCode, caseInfo: CaseInfo, filled: object = {}) => ({
  ...fieldsFromCase(caseInfo),
  ...filled,
  writCode: code,
  gpId: caseInfo.gpId,
  unitId: caseInfo.unitId,
  filePath: '',
  companySign: '',
  voices: [],
})

const sheets = collection<Sheet>('approvalSheets', () => [
  ...sampleCases.map((gpId, i) => ({
    id: String(i + 1),
    ...begun('gp_filing', findCaseInfo({ gpId })!, {
      caseTime: begunAt(i),
      updateTimeStr: paddedDayText(begunAt(i)),
    }),
  })),
  ...closedSheets().map((one, _, all) => ({
    id: one.id,
    ...begun(one.code, findCaseInfo(one)!, approvedSample(one, all)),
  })),
])

/** One that can't be printed would stay closed to everybody who is to approve it. */
export function beginSheet(code: SheetCode, caseInfo: CaseInfo, filled: object) {
  const sheet = sheets.save(begun(code, caseInfo, filled))
  refuseUnlessPrintable(requireFairLength(paperOf(sheet)))
  return sheet
}

function paperOf(sheet: Sheet) {
  return approvalPaper(
    sheet.writCode,
    { ...sheet, ...withWholeAddress(partyFieldsOf(sheet as Partial<CaseParty>)) },
    (type) => (dictionaries[type] ?? []).map((one) => one.label),
  )
}

/** The address of the sheet as it stands, with the opinions given so far. */
export const printSheet = (id: string, user: Account) => print(requireSameUnit(sheets.get(id), user))

async function print(sheet: Sheet) {
  const { id, filePath: address, mark, words } = sheet
  const former = sheet.file ?? (mark ? { address, mark, signed: true } : undefined)
  const paper = paperOf(sheet)
  const file = await storePaper(paper, paper.title, { file: former, words })
  if (file !== sheet.file && sheets.get(id)) sheets.save({ id, file, filePath: file.address })
  return file.address
}

/** The sheets of a case, the latest last. */
export const sheetsOfCase = (gpId: string) => sheets.where('gpId', gpId)

/** A sheet of the case that was approved, with when that was; the latest if there are several. */
export function approvedSheet(gpId: string, code: SheetCode) {
  const sheet = sheetsOfCase(gpId).findLast(
    (one) => one.writCode === code && approvedAt(sheetTable(code), one.id),
  )
  return sheet && { sheet, approvedAt: approvedAt(sheetTable(code), sheet.id)!, print: () => print(sheet) }
}

/** A record is asked for under the name of its kind. */
function named(id: string, user: Account, isKind: (code: SheetCode) => boolean) {
  const sheet = requireSameUnit(sheets.get(id), user)
  return isKind(sheet.writCode) ? sheet : refuse('记录不存在')
}

answer(
  sheetOperations.getTableName,
  ({ params }) => findProcessKind(params.processId)?.table ?? refuse('流程不存在'),
)

answer(sheetOperations.queryById, async ({ params, user }) => {
  const {
    unitId: _,
    file: __,
    words: ___,
    voices: ____,
    mark: _____,
    ...sheet
  } = named(params.id, user, (code) => sheetPath(code) === params.sheet)
  return { ...sheet, filePath: await printSheet(sheet.id, user) }
})

/** As in the app's form: one too long for the sheet would keep it from everybody. */
const LONGEST_OPINION = 2000

/** An opinion is given while the approval runs, not before and not on a day to come. */
function givenOn(day: string, { startTime }: Instance) {
  const today = paddedDayText(now())
  const fits = day >= paddedDayText(startTime) && day <= today
  return !day || fits || day === today ? day || today : refuse('审批时间有误')
}

answer(sheetOperations.opinionUpdate, ({ params, user }) => {
  const sheet = named(params.id, user, (code) => sheetPath(code) === params.sheet)
  const { id, voices } = sheet
  const { step, instance } = requireWaitingStep(sheetTable(sheet.writCode), id, user)
  const { writes = [] } = step
  for (const level of opinionLevels) {
    const opinion = params[`${level}Opinion`]
    if (opinion === undefined) continue
    if (!writes.includes(`${level}Opinion`)) forbid()
    if (opinion.length > LONGEST_OPINION) refuse('意见内容过长')
    const lacking = unprintableSigns(opinion)
    if (lacking.length) refuse(`“${lacking.join('')}”无法打印，请更换后再提交`)
    const others = voices.filter((one) => one.level !== level || one.userId !== user.id)
    const day = givenOn(params[`${level}Time`] ?? '', instance)
    const own = { level, userId: user.id, message: opinion, sign: user.sign ?? '', day }
    const signed = sheets.save({ id, ...shownLevel(sheet.writCode, level, [...others, own]) })
    sheets.save({ id, words: signedWords(paperOf(sheet), sheet.words, paperOf(signed)) })
  }
})

// The engine has told the sheet already.
for (const told of [sheetOperations.updateExamineByCallback, sheetOperations.updateOpinionByCallback])
  answer(told, ({ params, user }) => {
    named(params.businessId, user, (code) => sheetPathParams(code).kind === params.kind)
  })

/** Takes back what was said at these levels, by everybody or by one. */
function clear(id: string, fields: readonly string[], userId?: string) {
  for (const level of opinionLevels) {
    const sheet = fields.includes(`${level}Opinion`) && sheets.get(id)
    if (!sheet) continue
    const left = sheet.voices.filter((one) => one.level !== level || (userId && one.userId !== userId))
    sheets.save({ id, ...shownLevel(sheet.writCode, level, left, sheet[`${level}Time`]) })
  }
}

for (const code of codes)
  onApproval(sheetTable(code), {
    started({ instance, user }) {
      const { id, gpId } = requireSameUnit(sheets.get(instance.businessId), user)
      refuseUnlessMayChange(findCaseInfo({ gpId }) ?? refuse('案件不存在'), user)
      if (approvedAt(sheetTable(code), id)) refuse('审批已通过，不能重复发起')
    },
    /** From there on all is said anew. */
    returned({ instance, step }) {
      const { steps } = kindOfProcess(instance)
      const from = steps.findIndex((one) => one.key === step)
      clear(
        instance.businessId,
        steps.slice(Math.max(from, 0)).flatMap((one) => one.writes ?? []),
      )
    },
    takenBack({ instance, undone }) {
      for (const { step, assigneeId } of undone)
        clear(instance.businessId, stepOf(kindOfProcess(instance), step)?.writes ?? [], assigneeId)
    },
    withdrawn: ({ instance }) =>
      clear(
        instance.businessId,
        opinionLevels.map((level) => `${level}Opinion`),
      ),
  })

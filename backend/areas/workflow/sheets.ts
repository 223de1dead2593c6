import { opinionLevels, sheetOperations, type ApprovalSheet, type OpinionLevel } from '@/api/approvalSheet'
import type { CaseParty } from '@/api/case/investigation'
import { partyAddress, partyCreditCode, partyMobile, partyName } from '@/rules/checkObject'
import {
  approvalSheets,
  withdrawalPathParams,
  sheetPath,
  sheetTable,
  type SheetCode,
} from '@/rules/approvalSheets'
import { paddedDayText } from '@/rules/penaltySentence'
import { approvedSheetSample, filingStart, casesToApprove } from '../../sample/approvals'
import { unprintableSigns } from '../../documents/textLines'
import { approvalLayouts } from '../../documents/papers/approvalLayouts'
import { approvalPaper } from '../../documents/papers/approvalSheet'
import { requireNotTooLong, paperAtSigning, type Paper } from '../../documents/papers/paper'
import { answer, forbid, refuse } from '../../server/answer'
import { collection } from '../../server/collection'
import { now } from '../../server/now'
import { refuseUnlessMayChange, requireSameUnit } from '../../server/rights'
import { accounts, type Account } from '../accounts'
import { wholeAddress, withWholeAddress } from '../area'
import { sheetsOfClosedCases } from '../case/countyCases'
import { findCaseInfo, type CaseInfo } from '../case/caseInfo'
import { storePaper, refuseUnlessPrintable, type PaperFile } from '../case/keptPaper'
import { partyFieldsOf } from '../case/party'
import { lawParam } from '../common'
import { dictionaries } from '../dictionaries'
import { units } from '../units'
import { approvedAt, kindOfProcess, onApproval, requireWaitingStep, type Instance } from './engine'
import { findProcessKind, stepOf } from './processes'

interface Sheet extends ApprovalSheet {
  unitId: string
  file?: PaperFile
  /** A hash of the printed paper. Sheets of earlier versions have it in place of `file`. */
  mark?: string
  /** The paper as it was first signed. Later signatures are added to these words. */
  words?: Paper
  /** The opinions of all levels, from which the fields that show them are made. */
  voices: SheetOpinion[]
}

/** A level has several opinions if several officers took the step together. */
interface SheetOpinion {
  level: OpinionLevel
  userId: string
  message: string
  sign: string
  /** Missing on sheets of earlier versions. */
  day?: string
}

const showsSignatures = (code: SheetCode, level: OpinionLevel) =>
  approvalLayouts[code].rows.some((row) => 'sign' in row && row.sign === `${level}Sign`)

/**
 * The fields of the sheet that show the opinions of a level. Each opinion begins with the name of its officer, unless
 * there is only one and the sheet shows its signature. `earlierDay` is used for opinions without a day. The opinions of
 * all levels are answered too, as `voices`, so that they are stored with these fields.
 */
function levelFields(code: SheetCode, level: OpinionLevel, allOpinions: SheetOpinion[], earlierDay = '') {
  const opinions = allOpinions.filter((one) => one.level === level)
  const last = opinions.at(-1)
  const isNamedBySignature = opinions.length === 1 && !!last?.sign && showsSignatures(code, level)
  const withNames = opinions.map(({ userId, message }) => `${accounts.get(userId)?.name}：${message}`)
  return {
    voices: allOpinions,
    [`${level}Opinion`]: isNamedBySignature ? last.message : withNames.join('\n'),
    [`${level}Sign`]: opinions.flatMap(({ sign }) => sign || []).join(),
    [`${level}Time`]: last ? (last.day ?? earlierDay) : '',
  }
}

const codes = Object.keys(approvalSheets) as SheetCode[]

/** What a sheet copies from its case when it is begun. */
export function fieldsFromCase(caseInfo: CaseInfo) {
  const { party, acts, officers } = caseInfo
  const suspected = partyName(party) && acts.length ? `${partyName(party)}涉嫌${acts.join('、')}` : ''
  const facts = suspected && `${suspected}。`
  const names = officers.map((one) => one.userName).join('、')
  // Each kind of sheet has its own fields for the same things. So the facts stand here three times, for example.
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

const newSheet = (code: SheetCode, caseInfo: CaseInfo, filled: object = {}) => ({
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
  ...casesToApprove.map((gpId, i) => ({
    id: String(i + 1),
    ...newSheet('gp_filing', findCaseInfo({ gpId })!, {
      caseTime: filingStart(i),
      updateTimeStr: paddedDayText(filingStart(i)),
    }),
  })),
  // A sheet quotes other sheets of its case, so `approvedSheetSample` needs them all.
  ...sheetsOfClosedCases().map((one, _, all) => ({
    id: one.id,
    ...newSheet(one.code, findCaseInfo(one)!, approvedSheetSample(one, all)),
  })),
])

/** `filled` are the fields that the officer wrote. Refuses a sheet that can't be printed: nobody could approve it. */
export function beginSheet(code: SheetCode, caseInfo: CaseInfo, filled: object) {
  const sheet = sheets.save(newSheet(code, caseInfo, filled))
  // A refusal also undoes the save, because the caller runs this in a transaction.
  refuseUnlessPrintable(requireNotTooLong(paperOf(sheet)))
  return sheet
}

function paperOf(sheet: Sheet) {
  const party = withWholeAddress(partyFieldsOf(sheet as Partial<CaseParty>))
  const labelsOf = (dictionary: string) => (dictionaries[dictionary] ?? []).map((one) => one.label)
  return approvalPaper(sheet.writCode, { ...sheet, ...party }, labelsOf)
}

/** Answers the address of the sheet's file, which shows the opinions given so far. */
export const printSheet = (id: string, user: Account) => printStored(requireSameUnit(sheets.get(id), user))

async function printStored(sheet: Sheet) {
  const { id, filePath: address, mark, words } = sheet
  // A file of an earlier version counts as signed: it may be the only copy of what was signed, and then has to stay.
  const formerFile = sheet.file ?? (mark ? { address, mark, signed: true } : undefined)
  const paper = paperOf(sheet)
  const file = await storePaper(paper, paper.title, { file: formerFile, words })
  // The sheet may have been deleted while its file was made.
  if (file !== sheet.file && sheets.get(id)) sheets.save({ id, file, filePath: file.address })
  return file.address
}

/** The latest sheet comes last. */
export const sheetsOfCase = (gpId: string) => sheets.where('gpId', gpId)

/** The latest approved sheet of a kind in the case, with the time of its approval. */
export function approvedSheet(gpId: string, code: SheetCode) {
  const table = sheetTable(code)
  const sheet = sheetsOfCase(gpId).findLast((one) => one.writCode === code && approvedAt(table, one.id))
  if (!sheet) return undefined
  return { sheet, approvedAt: approvedAt(table, sheet.id)!, print: () => printStored(sheet) }
}

/** The path of an operation names the kind of the sheet. A sheet of another kind counts as missing. */
function requireSheet(id: string, user: Account, isKind: (code: SheetCode) => boolean) {
  const sheet = requireSameUnit(sheets.get(id), user)
  return isKind(sheet.writCode) ? sheet : refuse('记录不存在')
}

answer(
  sheetOperations.getTableName,
  ({ params }) => findProcessKind(params.processId)?.table ?? refuse('流程不存在'),
)

answer(sheetOperations.queryById, async ({ params, user }) => {
  const stored = requireSheet(params.id, user, (code) => sheetPath(code) === params.sheet)
  // The back end keeps these fields to itself.
  const { unitId: _, file: __, words: ___, voices: ____, mark: _____, ...sheet } = stored
  return { ...sheet, filePath: await printSheet(sheet.id, user) }
})

/** In characters, as in the app's form: with a longer opinion the sheet could not be printed any more. */
const LONGEST_OPINION = 2000

/** The day of an opinion, today if none was sent. It lies between the start of the approval and today. */
function opinionDay(sentDay: string, { startTime }: Instance) {
  const today = paddedDayText(now())
  if (!sentDay || sentDay === today) return today
  const isDuringApproval = sentDay >= paddedDayText(startTime) && sentDay <= today
  return isDuringApproval ? sentDay : refuse('审批时间有误')
}

answer(sheetOperations.opinionUpdate, ({ params, user }) => {
  const { id, writCode } = requireSheet(params.id, user, (code) => sheetPath(code) === params.sheet)
  const { step, instance } = requireWaitingStep(sheetTable(writCode), id, user)
  const { writes = [] } = step
  for (const level of opinionLevels) {
    const opinion = params[`${level}Opinion`]
    if (opinion === undefined) continue
    if (!writes.includes(`${level}Opinion`)) forbid()
    if (opinion.length > LONGEST_OPINION) refuse('意见内容过长')
    const unprintable = unprintableSigns(opinion)
    if (unprintable.length) refuse(`“${unprintable.join('')}”无法打印，请更换后再提交`)
    // Read for each level, because the sheet then has the opinion that was just saved for the level before.
    const sheet = sheets.get(id)!
    // An officer who gives his opinion again replaces his first one.
    const others = sheet.voices.filter((one) => one.level !== level || one.userId !== user.id)
    const day = opinionDay(params[`${level}Time`] ?? '', instance)
    const own = { level, userId: user.id, message: opinion, sign: user.sign ?? '', day }
    const paperBefore = paperOf(sheet)
    const changedSheet = sheets.save({ id, ...levelFields(writCode, level, [...others, own]) })
    const paperAfter = paperOf(changedSheet)
    // If `paperBefore` has a signature and its words are stored, these stay, and only the new opinion is added with its
    // signature. Otherwise the paper is stored as it is made now.
    const words = paperAtSigning(paperBefore, sheet.words, paperAfter)
    sheets.save({ id, words })
  }
})

// By these two the app reports that an approval was withdrawn, or a step taken back. Nothing is left to do: the
// listeners below have changed the sheet.
const reports = [sheetOperations.updateExamineByCallback, sheetOperations.updateOpinionByCallback]
for (const report of reports)
  answer(report, ({ params, user }) => {
    requireSheet(params.businessId, user, (code) => withdrawalPathParams(code).kind === params.kind)
  })

/** Removes the opinions in these fields: those of one officer, or of all if there is no `userId`. */
function removeOpinions(id: string, fields: readonly string[], userId?: string) {
  for (const level of opinionLevels) {
    if (!fields.includes(`${level}Opinion`)) continue
    const sheet = sheets.get(id)
    if (!sheet) continue
    const remaining = sheet.voices.filter((one) => one.level !== level || (userId && one.userId !== userId))
    // `words` may stay: they count only while the sheet has a signature.
    sheets.save({ id, ...levelFields(sheet.writCode, level, remaining, sheet[`${level}Time`]) })
  }
}

for (const code of codes)
  onApproval(sheetTable(code), {
    started({ instance, user }) {
      const { id, gpId } = requireSameUnit(sheets.get(instance.businessId), user)
      refuseUnlessMayChange(findCaseInfo({ gpId }) ?? refuse('案件不存在'), user)
      if (approvedAt(sheetTable(code), id)) refuse('审批已通过，不能重复发起')
    },
    returned({ instance, step }) {
      const { steps } = kindOfProcess(instance)
      const index = steps.findIndex((one) => one.key === step)
      // An officer has returned the sheet to `step`, so the opinions of this step and of all after it are void. The
      // starter's own step isn't among `steps`: its index is -1, and all opinions are void.
      const voidSteps = steps.slice(Math.max(index, 0))
      const fields = voidSteps.flatMap((one) => one.writes ?? [])
      removeOpinions(instance.businessId, fields)
    },
    takenBack({ instance, undone }) {
      // An officer takes his own step anew. `undone` has his task and the later ones.
      for (const { step, assigneeId } of undone) {
        const fields = stepOf(kindOfProcess(instance), step)?.writes ?? []
        removeOpinions(instance.businessId, fields, assigneeId)
      }
    },
    withdrawn({ instance }) {
      const allFields = opinionLevels.map((level) => `${level}Opinion`)
      removeOpinions(instance.businessId, allFields)
    },
  })

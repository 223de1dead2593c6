import { approvalSheets, sheetTable, type SheetCode } from '@/rules/approvalSheets'
import { documentNumberText } from '@/rules/caseNumber'
import { partyName } from '@/rules/checkObject'
import { paddedDayText } from '@/rules/penaltySentence'
import { ON_THE_SPOT_DECISION, SEAL_PROCESS, SEAL_TABLE, sealModes } from '@/rules/sealProcess'
import { sheetsOfClosedCases } from '../areas/case/countyCases'
import { findCaseInfo } from '../areas/case/caseInfo'
import { lawTypeShortName, numberOf, simpleCaseSamples } from '../areas/case/simple/cases'
import { lawParam } from '../areas/common'
import type { Instance, Task } from '../areas/workflow/engine'
import { START } from '../areas/workflow/processes'
import { sheetProcessKey } from '../areas/workflow/sheetProcesses'
import { samplingSamples, sealDecisionSamples, signatureOf } from './casePapers'
import { times } from './tools'

/** The ids of the investigations whose filing waits for approval when an office is new. */
export const casesToApprove = ['1', '2', '4', '5']
/** How many finished tasks the first officer has when speed is measured. */
const FINISHED = Number(process.env.TASK_ROWS) || 0
const finishedId = (i: number) => String(100_000 + i)
const finishedAt = { startTime: '2026-11-02 09:30:00', endTime: '2026-11-03 09:30:00' }

/** When the filing of a case was sent for approval, by the case's index in `casesToApprove`. */
export const filingStart = (i: number) => `2026-12-${10 + i * 2} 09:3${i}:00`

function sampleTitle(gpId: string, code: SheetCode) {
  const { party, acts } = findCaseInfo({ gpId })!
  return `${partyName(party)}涉嫌${acts.join('、')}案${approvalSheets[code].name.replace(/表$/, '')}`
}

/** Sample papers that bear a seal, the oldest first. An approver of their unit has agreed to each seal. */
const sealedPapers = () =>
  [
    ...samplingSamples().map((one) => ({ ...one, writCode: 'gp_proof_sampling', title: '抽样取证凭证' })),
    ...sealDecisionSamples().map((one) => ({ ...one, writCode: 'gp_proof_seal_deci', title: '查封决定书' })),
    ...simpleCaseSamples()
      .filter((one) => one.seal)
      .map((one) => ({
        ...one,
        gpId: '',
        simpleProcedureId: one.id,
        writCode: ON_THE_SPOT_DECISION,
        title: `当场行政处罚决定书【${numberOf(one)}】`,
      })),
  ].sort((a, b) => a.createTime.localeCompare(b.createTime))
/** These ids lie between those of the filings, which begin at 1, and those of the closed cases, which begin at 101. */
const sealId = (i: number) => String(51 + i)
const sealTimes = ({ createTime }: { createTime: string }) => ({
  startTime: `${createTime.slice(0, 10)} 15:40:00`,
  endTime: `${createTime.slice(0, 10)} 16:00:00`,
})

export const sampleSealRequests = () =>
  sealedPapers().map(({ id, writCode, gpId, simpleProcedureId, createById, unitId }, i) => ({
    id: sealId(i),
    writId: id,
    writCode,
    examineType: sealModes.approved,
    gpId,
    simpleId: simpleProcedureId,
    userId: createById,
    unitId,
  }))

/** The processes of all sample approvals: seals, filings that wait, and the sheets of closed cases. */
export const sampleProcesses = (): Instance[] => [
  ...sealedPapers().map((one, i) => ({
    ...sealTimes(one),
    id: sealId(i),
    key: SEAL_PROCESS,
    title: one.title,
    businessTable: SEAL_TABLE,
    businessId: sealId(i),
    starterId: one.createById,
    unitId: one.unitId,
    state: 'passed' as const,
  })),
  ...casesToApprove.map((gpId, i) => ({
    id: String(i + 1),
    key: sheetProcessKey('gp_filing'),
    title: sampleTitle(gpId, 'gp_filing'),
    businessTable: sheetTable('gp_filing'),
    businessId: String(i + 1),
    starterId: '9',
    unitId: '101',
    startTime: filingStart(i),
    endTime: '',
    state: 'running' as const,
  })),
  ...sheetsOfClosedCases().map(({ id, code, gpId, unitId, startTime, endTime }) => ({
    id,
    key: sheetProcessKey(code),
    title: sampleTitle(gpId, code),
    businessTable: sheetTable(code),
    businessId: id,
    starterId: '',
    unitId,
    startTime,
    endTime,
    state: 'passed' as const,
  })),
  ...times(FINISHED, (i) => ({
    ...finishedAt,
    id: finishedId(i),
    key: sheetProcessKey('gp_filing'),
    title: `立案审批${i}`,
    businessTable: sheetTable('gp_filing'),
    businessId: finishedId(i),
    starterId: '9',
    unitId: '101',
    state: 'passed' as const,
  })),
]

/** The steps of `sampleProcesses`. The sheets of closed cases have none, since their approvers have no accounts. */
export const sampleTasks = (): Task[] => [
  ...sealedPapers().flatMap((one, i) => {
    const { startTime, endTime } = sealTimes(one)
    const common = { instanceId: sealId(i), createTime: startTime, message: '', read: true }
    const request = { step: START, assigneeId: one.createById, endTime: startTime, status: '开始' }
    const approver = one.unitId === '101' ? '10' : '15'
    const approval = { step: 'office_seal', assigneeId: approver, endTime, status: '同意', message: '同意' }
    return [
      { ...common, ...request, id: String(51 + 2 * i) },
      { ...common, ...approval, id: String(52 + 2 * i) },
    ]
  }),
  ...casesToApprove.flatMap((_, i) => {
    const common = { instanceId: String(i + 1), createTime: filingStart(i), message: '' }
    const request = { step: START, assigneeId: '9', endTime: filingStart(i), status: '开始', read: true }
    const waitingStep = {
      step: 'division',
      // The last filing waits for another officer than the others.
      assigneeId: i === 3 ? '2' : '1',
      endTime: '',
      status: '等待审核',
      read: false,
    }
    return [
      { ...common, ...request, id: String(2 * i + 1) },
      { ...common, ...waitingStep, id: String(2 * i + 2) },
    ]
  }),
  ...times(FINISHED, (i) => ({
    id: finishedId(i),
    instanceId: finishedId(i),
    step: 'division',
    assigneeId: '1',
    createTime: finishedAt.startTime,
    endTime: finishedAt.endTime,
    status: '同意',
    message: '',
    read: true,
  })),
]

/** Who signs for the counties' units. These people have no accounts. */
const signers = { organization: '孟守田', legal: '苏清源', office: '贺兰亭' }

const signedBy = (level: keyof typeof signers, opinion: string, time: string) => ({
  [`${level}Opinion`]: opinion,
  [`${level}Sign`]: signatureOf(signers[level], level),
  [`${level}Time`]: paddedDayText(time),
})

type ClosedCaseSheets = ReturnType<typeof sheetsOfClosedCases>

/** The fields of an approved sheet with its opinions and signatures. `all`: the sheets of all closed cases. */
export function approvedSheetSample(
  { code, gpId, startTime, endTime }: ClosedCaseSheets[number],
  all: ClosedCaseSheets,
) {
  const { unitId, lawTypeCode } = findCaseInfo({ gpId })!
  const sheetOfCase = (wanted: SheetCode) => all.find((one) => one.gpId === gpId && one.code === wanted)!
  const filed = sheetOfCase('gp_filing')
  const decided = sheetOfCase('gp_decision_approval')
  const number = (word: string, sheet: ClosedCaseSheets[number]) =>
    documentNumberText({
      area: lawParam(unitId, 'district_abbr'),
      unit: lawParam(unitId, 'office_abbr'),
      type: lawTypeShortName(lawTypeCode),
      word,
      year: sheet.endTime.slice(0, 4),
      no: sheet.id,
    })
  const penalty = `罚款${2000 + (Number(gpId) % 7) * 500}元`
  const particulars = {
    gp_filing: {
      caseNo: number('立', filed),
      ...signedBy('organization', '情况属实，同意立案。', startTime),
      ...signedBy('office', '同意立案。', endTime),
    },
    gp_decision_approval: {
      caseNo: number('立', filed),
      stateHearing: '当事人在规定期限内未陈述、申辩，也未要求听证。',
      disposeOpinion: `事实清楚，证据确凿，建议${penalty}。`,
      ...signedBy('organization', '同意执法人员处理意见。', startTime),
      ...signedBy('legal', '程序合法，适用法律正确。', startTime),
      ...signedBy('office', '同意。', endTime),
    },
    gp_close_case: {
      filingTime: filed.endTime,
      decisionWrit: `行政处罚决定书 ${number('罚', decided)}`,
      decisionTime: decided.endTime.slice(0, 10),
      decision: penalty,
      closeCondition: '行政处罚决定执行完毕',
      decisionType: '当事人自动履行',
      confiscateCondition: '无罚没物品',
      ...signedBy('organization', '同意结案。', startTime),
      ...signedBy('office', '同意结案。', endTime),
    },
  }
  return { ...particulars[code], updateTimeStr: paddedDayText(startTime) }
}

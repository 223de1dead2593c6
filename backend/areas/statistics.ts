import { NOT_HIS_AREA, statisticsApi, type DecisionFile } from '@/api/statistics'
import { approvalSheets } from '@/rules/approvalSheets'
import { answer, page, refuse } from '../server/answer'
import { childrenOf } from './area'
import { countedCase, countedCases, newestFirst, seenArea, typesBelow } from './case/counted'
import { NAME, printDecision } from './case/simple/decision'
import { supervised } from './checkObject'
import { lawTypes } from './lawType'
import { approvedSheet } from './workflow/sheets'
import { begunBy, begunIn, doneBy } from './workflow/tasks'
import { figuresOfPlans } from './workPlan'

const SIMPLE = 1
const GENERAL = 2

answer(statisticsApi.oldVersionCaseCount, ({ params, user }) => {
  const count = (generalOrSimple: number) =>
    countedCases(
      {
        generalOrSimple: String(generalOrSimple),
        beginDate: `${params.year}-01-01`,
        endDate: `${params.year}-12-31`,
      },
      user,
    ).length
  return {
    supervisesCount: supervised(user).length,
    gpOnsitePunishTotal: count(SIMPLE),
    gpTotal: count(GENERAL),
  }
})

function tally<T>(rows: T[], groupOf: (row: T) => string) {
  const counts = new Map<string, number>()
  for (const row of rows) counts.set(groupOf(row), (counts.get(groupOf(row)) ?? 0) + 1)
  return counts
}
const most = <T extends { caseCount: number }>(rows: T[]) =>
  rows.filter((one) => one.caseCount).sort((a, b) => b.caseCount - a.caseCount)

answer(statisticsApi.statisticsLawType, ({ params: { areaId, ...query }, user }) => {
  const counts = tally(countedCases({ ...query, xzqhid: areaId }, user), (one) => one.lawTypeCode)
  return most(
    lawTypes.map(({ code, fullName }) => ({
      varietyTypeId: code,
      varietyType: fullName,
      caseCount: counts.get(code) ?? 0,
    })),
  )
})

const CITY = 2

answer(statisticsApi.statisticsCaseCount, ({ params: { areaId, ...query }, user }) => {
  const seen = seenArea(areaId, user) ?? refuse('您只能查看本辖区的案件', NOT_HIS_AREA)
  const found = countedCases({ ...query, xzqhid: areaId }, user)
  const counties = tally(found, (one) => one.county)
  // Cases count in counties: below them there is nothing to compare.
  const compared = Number(seen.type) > CITY ? [seen] : childrenOf(seen.id)
  const countIn = (id: string): number =>
    counties.get(id) ?? childrenOf(id).reduce((sum, one) => sum + countIn(one.id), 0)
  return {
    sum: found.length,
    list: most(compared.map(({ id, name }) => ({ xzqhid: id, xzqhmc: name, caseCount: countIn(id) }))),
  }
})

answer(statisticsApi.statisticsCaseList, ({ params, user }) => {
  const found = newestFirst(countedCases(params, user))
  const { records, total } = page(found, { current: params.pageNum, size: params.pageSize })
  return {
    content: records.map((one) => one.shown),
    totalElements: total,
  }
})

const MOST_SUGGESTIONS = 10
answer(statisticsApi.caseListAssociation, ({ params, user }) =>
  newestFirst(countedCases(params, user))
    .slice(0, MOST_SUGGESTIONS)
    .map(({ shown }) => ({ label: shown.caseName, caseNo: shown.caseNo })),
)

answer(statisticsApi.getCaseType, ({ params }) => typesBelow(params.parentId))

/** A decision that was only begun is none yet. */
const PRODUCED = 4

answer(statisticsApi.statisticDetail, async ({ params, user }): Promise<DecisionFile[]> => {
  const { simple, general } = countedCase(params.id, user)
  if (simple)
    return simple.page === PRODUCED
      ? [{ sourceFileName: `${NAME}.pdf`, srcFileName: await printDecision(simple) }]
      : []
  const sheet = approvedSheet(general!.gpId, 'gp_decision_approval')
  const { name } = approvalSheets.gp_decision_approval
  return sheet ? [{ sourceFileName: `${name}.pdf`, srcFileName: await sheet.print() }] : []
})

answer(statisticsApi.homeWorkCount, ({ params, user }) => ({
  workTotal: begunIn(user.unitId, params).length,
  doWorkCount: doneBy(user, params).length,
  workByStartedCount: begunBy(user, params).length,
}))

answer(statisticsApi.taskCount, ({ params, user }) => {
  const plans = figuresOfPlans(params, user)
  const sum = (field: keyof (typeof plans)[number]) => plans.reduce((total, one) => total + one[field], 0)
  return {
    taskTotal: sum('checkObjectCount'),
    taskFinishOnTimeCount: sum('finishOnTimeCount'),
    taskLateCompletionCount: sum('overdueCompletionCount'),
    taskNotFinishCount: sum('uncompletedCount'),
    illegalCount: sum('illegalActivityCount'),
  }
})

import { NOT_HIS_AREA, statisticsApi, type DecisionFile } from '@/api/statistics'
import { approvalSheets } from '@/rules/approvalSheets'
import { DECISION_NAME } from '@/rules/decisionForm'
import { answer, num, refuse } from '../server/answer'
import { childrenOf } from './area'
import {
  caseNoOf,
  findCases,
  newestFirst,
  requireCountedCase,
  visibleArea,
  listedCase,
  subtypesOf,
  type CountedCase,
} from './case/counted'
import { isProduced } from './case/simple/cases'
import { printDecision } from './case/simple/decision'
import { objectsLookedAfter } from './checkObject'
import { lawTypes } from './lawType'
import { approvedSheet } from './workflow/sheets'
import { processesBegunBy, processesBegunIn, tasksDoneBy } from './workflow/tasks'
import { figuresOfPlans } from './workPlan/workPlan'

/** The values of `generalOrSimple` in a query. */
const SIMPLE = '1'
const GENERAL = '2'

answer(statisticsApi.oldVersionCaseCount, ({ params, user }) => {
  const year = { beginDate: `${params.year}-01-01`, endDate: `${params.year}-12-31` }
  const count = (generalOrSimple: string) => findCases({ ...year, generalOrSimple }, user).length
  return {
    supervisesCount: objectsLookedAfter(user).length,
    gpOnsitePunishTotal: count(SIMPLE),
    gpTotal: count(GENERAL),
  }
})

function countsBy(cases: CountedCase[], by: 'county' | 'lawTypeCode') {
  const counts = new Map<string, number>()
  for (const one of cases) counts.set(one[by], (counts.get(one[by]) ?? 0) + 1)
  return counts
}
/** The rows with cases, those with the most first. */
const mostCasesFirst = <T extends { caseCount: number }>(rows: T[]) =>
  rows.filter((one) => one.caseCount).sort((a, b) => b.caseCount - a.caseCount)

answer(statisticsApi.statisticsLawType, ({ params: { areaId, ...query }, user }) => {
  const counts = countsBy(findCases({ ...query, xzqhid: areaId }, user), 'lawTypeCode')
  return mostCasesFirst(
    lawTypes.map(({ code, fullName }) => ({
      varietyTypeId: code,
      varietyType: fullName,
      caseCount: counts.get(code) ?? 0,
    })),
  )
})

/** The `type` of a region that is a city. Smaller regions have a higher `type`. */
const CITY = 2

answer(statisticsApi.statisticsCaseCount, ({ params: { areaId, ...query }, user }) => {
  const area = visibleArea(areaId, user) ?? refuse('您只能查看本辖区的案件', NOT_HIS_AREA)
  const cases = findCases({ ...query, xzqhid: areaId }, user)
  const countyCounts = countsBy(cases, 'county')
  // Compares the areas within the chosen one. A county isn't divided, as cases are counted by county.
  const comparedAreas = Number(area.type) > CITY ? [area] : childrenOf(area.id)
  // An area that isn't a county has the cases of those within it.
  const countIn = (id: string): number =>
    countyCounts.get(id) ?? childrenOf(id).reduce((sum, one) => sum + countIn(one.id), 0)
  return {
    sum: cases.length,
    list: mostCasesFirst(
      comparedAreas.map(({ id, name }) => ({ xzqhid: id, xzqhmc: name, caseCount: countIn(id) })),
    ),
  }
})

answer(statisticsApi.statisticsCaseList, ({ params, user }) => {
  const cases = newestFirst(findCases(params, user))
  const size = Math.max(num(params.pageSize, 10), 1)
  const start = Math.max(num(params.pageNum, 1) - 1, 0) * size
  return {
    content: cases.slice(start, start + size).map(listedCase),
    totalElements: cases.length,
  }
})

const MOST_SUGGESTIONS = 10
answer(statisticsApi.caseListAssociation, ({ params, user }) =>
  newestFirst(findCases(params, user))
    .slice(0, MOST_SUGGESTIONS)
    .map((one) => ({ label: one.shown.caseName, caseNo: caseNoOf(one) })),
)

answer(statisticsApi.getCaseType, ({ params }) => subtypesOf(params.parentId))

answer(statisticsApi.statisticDetail, async ({ params, user }): Promise<DecisionFile[]> => {
  const { simple, general } = requireCountedCase(params.id, user)
  if (simple) {
    // A decision isn't shown while it lacks its facts or its penalty, which is removed when another act is chosen.
    if (!isProduced(simple) || !simple.decided) return []
    return [{ sourceFileName: `${DECISION_NAME}.pdf`, srcFileName: await printDecision(simple) }]
  }
  const sheet = approvedSheet(general!.gpId, 'gp_decision_approval')
  if (!sheet) return []
  const { name } = approvalSheets.gp_decision_approval
  return [{ sourceFileName: `${name}.pdf`, srcFileName: await sheet.print() }]
})

answer(statisticsApi.homeWorkCount, ({ params, user }) => ({
  workTotal: processesBegunIn(user.unitId, params).length,
  doWorkCount: tasksDoneBy(user, params).length,
  workByStartedCount: processesBegunBy(user, params).length,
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

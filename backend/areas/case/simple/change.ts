import { partyName } from '@/rules/checkObject'
import { paddedDayText, dayText } from '@/rules/penaltySentence'
import { hashOfWords } from '../../../documents/papers/paper'
import { refuse } from '../../../server/answer'
import { now } from '../../../server/now'
import { refuseUnlessMayChange } from '../../../server/rights'
import type { Account } from '../../accounts'
import { inspectionTimeOf } from '../../checklist/inspections'
import { onCaseProductsChange } from '../products'
import { decisionPaper, readSimpleCase, simpleCases, undecided, unsigned, type SimpleCase } from './cases'
import { statementOf } from './facts'
import { involvedText } from './rows'

/** What the officers saw, until one of them tells it himself. */
export function factsOf(record: SimpleCase) {
  return `${dayText(inspectionTimeOf(record))}，${record.officeName}执法人员检查时发现，${partyName(record.simpleObjectVO)}有${record.lawEhaviorName}的行为${involvedText(record)}。`
}

/** The facts as the case tells them by now, where no officer has written his own. */
export function updatedFacts(record: SimpleCase): Partial<SimpleCase> {
  const { illegalDesc, composed, generated } = record
  if (composed && illegalDesc === composed) {
    const text = factsOf(record)
    return { illegalDesc: text, composed: text }
  }
  if (!generated || illegalDesc !== generated.text) return {}
  const text = statementOf(record, generated.answers)
  return { illegalDesc: text, generated: { ...generated, text } }
}

const saying = (record: SimpleCase) => hashOfWords(decisionPaper(record))
const upToDate = (record: SimpleCase): SimpleCase => ({ ...record, ...updatedFacts(record) })

/** With its act: what is written for another one is out of date too. */
const penalty = ['lawEhaviorId', ...Object.keys(undecided)] as (keyof SimpleCase)[]
const penaltyOf = (record: SimpleCase) => JSON.stringify(penalty.map((field) => record[field]))

/**
 * Writes into a case. What its decision says anew was decided today, and nobody has signed it; while an approval
 * runs it says nothing new.
 */
export function changeSimpleCase(
  id: string | undefined,
  user: Account,
  change: Partial<SimpleCase> | ((record: SimpleCase) => Partial<SimpleCase>),
) {
  const { caseInfo, record } = readSimpleCase(id, user)
  refuseUnlessMayChange(caseInfo, user)
  const changed = { ...record, ...(typeof change === 'function' ? change(record) : change) }
  // Products that a signed decision doesn't name yet are no reason to write it anew.
  const next = saying(upToDate(changed)) === saying(upToDate(record)) ? changed : upToDate(changed)
  const differs = saying(record) !== saying(next)
  if (differs && record.examineStatus === 2) refuse('文书审批中，不能修改')
  const decides = penaltyOf(record) !== penaltyOf(next)
  // Older cases don't say whether an officer has picked the day.
  const dayPicked = next.dayPicked ?? next.makeTime !== paddedDayText(next.createTime)
  return simpleCases.save({
    ...next,
    ...(decides && { updateTime: now(), updateById: user.id }),
    ...(differs && { ...unsigned, dayPicked, ...(!dayPicked && { makeTime: paddedDayText(now()) }) }),
  })
}

/** The facts name what the case is about. What was signed stands until its officer has the decision made again. */
export function updateFacts(id: string, user: Account) {
  const { litigantSign, examineStatus } = readSimpleCase(id, user).record
  if (!litigantSign && examineStatus === 1) changeSimpleCase(id, user, updatedFacts)
}
onCaseProductsChange(({ simpleProcedureId }, user) => {
  if (simpleProcedureId) updateFacts(simpleProcedureId, user)
})

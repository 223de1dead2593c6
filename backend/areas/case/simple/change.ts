import { partyName } from '@/rules/checkObject'
import { paddedDayText, dayText } from '@/rules/penaltySentence'
import { sealStates } from '@/rules/sealProcess'
import { hashOfWords } from '../../../documents/papers/paper'
import { refuse } from '../../../server/answer'
import { now, timeOfChange } from '../../../server/now'
import { refuseUnlessMayChange } from '../../../server/rights'
import type { Account } from '../../accounts'
import { inspectionTimeOf } from '../../checklist/inspections'
import { onCaseProductsChange } from '../products'
import {
  decisionPaper,
  requireSimpleCase,
  simpleCases,
  undecidedPenalty,
  unsigned,
  type SimpleCase,
} from './cases'
import { statementOf } from './facts'
import { involvedText } from './rows'

/** The facts of the decision in the system's own words. They stand there until an officer writes his own. */
export function composeFacts(record: SimpleCase) {
  return `${dayText(inspectionTimeOf(record))}，${record.officeName}执法人员检查时发现，${partyName(record.simpleObjectVO)}有${record.lawEhaviorName}的行为${involvedText(record)}。`
}

/** The facts composed anew from what the case says now. Answers no fields if an officer has written his own. */
export function recomposedFacts(record: SimpleCase): Partial<SimpleCase> {
  const { illegalDesc, composed, generated } = record
  // `composed` is the text that the system wrote last. If the decision still has it, no officer has changed the facts.
  if (composed && illegalDesc === composed) {
    const text = composeFacts(record)
    return { illegalDesc: text, composed: text }
  }
  // `generated` is the same for the older form of a fine, where the system writes the facts from the officer's answers.
  if (!generated || illegalDesc !== generated.text) return {}
  const text = statementOf(record, generated.answers)
  return { illegalDesc: text, generated: { ...generated, text } }
}

const hashOfDecision = (record: SimpleCase) => hashOfWords(decisionPaper(record))
const withRecomposedFacts = (record: SimpleCase): SimpleCase => ({ ...record, ...recomposedFacts(record) })

/** The act is one of these fields, because a penalty is decided for one act. */
const penaltyFields = ['lawEhaviorId', ...Object.keys(undecidedPenalty)] as (keyof SimpleCase)[]
const penaltyOf = (record: SimpleCase) => JSON.stringify(penaltyFields.map((field) => record[field]))

/**
 * Changes a case. If its decision then says something else, it loses signature and seal, and gets today's date unless
 * an officer has picked a day. Facts in the system's own words are then composed anew, too. While the approval of its
 * seal runs, such a change is refused.
 */
export function changeSimpleCase(
  id: string | undefined,
  user: Account,
  change: Partial<SimpleCase> | ((record: SimpleCase) => Partial<SimpleCase>),
) {
  const { caseInfo, simpleCase } = requireSimpleCase(id, user)
  refuseUnlessMayChange(caseInfo, user)
  const changed = { ...simpleCase, ...(typeof change === 'function' ? change(simpleCase) : change) }
  const changedWithNewFacts = withRecomposedFacts(changed)
  // The facts are composed anew only if this change alters something else in the decision. Products may have been added
  // since it was signed, and new facts would name them. So that this doesn't count as a change, both decisions are
  // compared with new facts.
  const differsBeyondRecomposedFacts =
    hashOfDecision(changedWithNewFacts) !== hashOfDecision(withRecomposedFacts(simpleCase))
  const next = differsBeyondRecomposedFacts ? changedWithNewFacts : changed
  // Signature and seal hold for the very words of the decision. These are therefore compared as they stand: the change
  // may itself consist of new facts (`produceDecision`, `updateFacts`), which the comparison above leaves out.
  const hasOtherWords = hashOfDecision(simpleCase) !== hashOfDecision(next)
  if (hasOtherWords && simpleCase.examineStatus === sealStates.running) refuse('文书审批中，不能修改')
  // By `updateTime` an officer learns that a colleague has changed the penalty. Other changes therefore don't set it.
  const isOtherPenalty = penaltyOf(simpleCase) !== penaltyOf(next)
  // Older cases don't say whether an officer has picked the day.
  const dayPicked = next.dayPicked ?? next.makeTime !== paddedDayText(next.createTime)
  return simpleCases.save({
    ...next,
    ...(isOtherPenalty && { updateTime: timeOfChange(simpleCase.updateTime), updateById: user.id }),
    ...(hasOtherWords && { ...unsigned, dayPicked, ...(!dayPicked && { makeTime: paddedDayText(now()) }) }),
  })
}

/**
 * Brings the facts up to date after products or licences have changed. A decision that is signed or sealed, or for
 * which the seal is requested, stays as it is until an officer changes something else in it or has it made again.
 */
export function updateFacts(id: string, user: Account) {
  const { litigantSign, examineStatus } = requireSimpleCase(id, user).simpleCase
  if (!litigantSign && examineStatus === sealStates.none) changeSimpleCase(id, user, recomposedFacts)
}
onCaseProductsChange(({ simpleProcedureId }, user) => {
  if (simpleProcedureId) updateFacts(simpleProcedureId, user)
})

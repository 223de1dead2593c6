import { partyName } from '@/rules/checkObject'
import { writtenDay } from '@/rules/penaltySentence'
import { wordsOf } from '../../../documents/papers/paper'
import { refuse } from '../../../server/answer'
import { now } from '../../../server/now'
import { changeable } from '../../../server/rights'
import type { Account } from '../../accounts'
import { onCaseProducts } from '../products'
import { decisionPaper, readSimple, simpleCases, undecided, unsigned, type SimpleCase } from './cases'
import { statementOf } from './facts'
import { involvedIn } from './rows'

/** What the officers saw, until one of them tells it himself. */
export function factsOf(record: SimpleCase) {
  return `${writtenDay(record.createTime)}，${record.officeName}执法人员检查时发现，${partyName(record.simpleObjectVO)}有${record.lawEhaviorName}的行为${involvedIn(record)}。`
}

/** With its act: what is written for another one is out of date too. */
const penalty = ['lawEhaviorId', ...Object.keys(undecided)] as (keyof SimpleCase)[]
const penaltyOf = (record: SimpleCase) => JSON.stringify(penalty.map((field) => record[field]))

/** Writes into a case. What its decision says anew nobody has signed, and while an approval runs it says nothing new. */
export function changeSimple(
  id: string | undefined,
  user: Account,
  change: Partial<SimpleCase> | ((record: SimpleCase) => Partial<SimpleCase>),
) {
  const { held, record } = readSimple(id, user)
  changeable(held, user)
  const next = { ...record, ...(typeof change === 'function' ? change(record) : change) }
  const { illegalDesc, composed, generated } = next
  if (composed && illegalDesc === composed) next.illegalDesc = next.composed = factsOf(next)
  else if (generated && illegalDesc === generated.text) {
    next.illegalDesc = statementOf(next, generated.answers)
    next.generated = { ...generated, text: next.illegalDesc }
  }
  const differs = wordsOf(decisionPaper(record)) !== wordsOf(decisionPaper(next))
  if (differs && record.examineStatus === 2) refuse('文书审批中，不能修改')
  const decides = penaltyOf(record) !== penaltyOf(next)
  return simpleCases.save({
    ...next,
    ...(decides && { updateTime: now(), updateById: user.id }),
    ...(differs && unsigned),
  })
}

// The facts name them.
onCaseProducts(({ simpleProcedureId }, user) => {
  if (simpleProcedureId) changeSimple(simpleProcedureId, user, {})
})

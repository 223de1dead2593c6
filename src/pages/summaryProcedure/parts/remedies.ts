import { fullCourtName, type Remedies } from '@/rules/penaltySentence'

/** The names of the gaps in the sentence about remedies. */
export const remedyLabels: Record<keyof Remedies, string> = {
  reconsiderDeadlineDays: '申请复议期限（日）',
  reconsiderationUnitOne: '复议机关',
  litigationUnit: '诉讼机关',
}

/** The remedies of a record, written as the back end keeps them, so that they can be compared with a colleague's. */
export const remediesAsStored = ({
  reconsiderDeadlineDays,
  reconsiderationUnitOne,
  litigationUnit,
}: Remedies): Remedies => ({
  reconsiderDeadlineDays,
  reconsiderationUnitOne,
  litigationUnit: fullCourtName(litigationUnit),
})

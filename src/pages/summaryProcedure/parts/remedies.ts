import { fullCourtName, type Remedies } from '@/rules/penaltySentence'

/** The names of the gaps in the sentence about remedies. */
export const remedyLabels: Record<keyof Remedies, string> = {
  reconsiderDeadlineDays: '申请复议期限（日）',
  reconsiderationUnitOne: '复议机关',
  litigationUnit: '诉讼机关',
}

/** Only the remedies of a record. The back end stores the court's full name, so texts are compared and sent with it. */
export const remediesWithFullCourtName = ({
  reconsiderDeadlineDays,
  reconsiderationUnitOne,
  litigationUnit,
}: Remedies): Remedies => ({
  reconsiderDeadlineDays,
  reconsiderationUnitOne,
  litigationUnit: fullCourtName(litigationUnit),
})

import { courtName, type Remedies } from '@/rules/penaltySentence'

/** How the gaps of the sentence about remedies are called. */
export const remedyLabels: Record<keyof Remedies, string> = {
  reconsiderDeadlineDays: '申请复议期限（日）',
  reconsiderationUnitOne: '复议机关',
  litigationUnit: '诉讼机关',
}

/** As the back end keeps them: a colleague's words are compared with these. */
export const remediesIn = ({
  reconsiderDeadlineDays,
  reconsiderationUnitOne,
  litigationUnit,
}: Remedies): Remedies => ({
  reconsiderDeadlineDays,
  reconsiderationUnitOne,
  litigationUnit: courtName(litigationUnit),
})

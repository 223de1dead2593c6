import { approvalSheets, sheetTable, type SheetCode } from '@/rules/approvalSheets'
import { approvalLayouts } from '../../documents/papers/approvalLayouts'
import { roles } from '../accounts'
import { addProcess, agreeButton, DOCUMENT_FORM, templateButtons, type Step } from './processes'

/**
 * Each kind of approval sheet has a process, with one step for each level of approval whose opinion the sheet has room
 * for. The opinion of the officers who have the case in hand is no step: it is on the sheet before the process begins.
 */

/** The key of each process ends with these digits. Other programs name some processes by their key, so they stay. */
const lastDigitsOfKeys: Record<SheetCode, number> = {
  gp_filing: 101,
  gp_filing_no: 102,
  gp_filing_repeal: 103,
  gp_reviproc_casestate: 104,
  gp_decision_approval: 105,
  gp_close_case: 106,
  gp_legal_examine: 111,
  gp_proof_sampling_examine: 107,
  gp_proof_evid_examine: 108,
  gp_transfer_examine: 109,
  gp_transfer_crime_examine: 110,
  gp_proof_stop_examine: 112,
  gp_proof_continue_examine: 113,
  gp_decision_not_approval: 114,
  gp_proof_seal_examine: 116,
  gp_proof_seal_deal_examine: 122,
  gp_proof_seal_extend_examine: 117,
  gp_case_report_deal_examine: 118,
  gp_source_register_examine: 123,
  gp_beforehand_review_opinion: 119,
  gp_execute_delay_pay_examine: 120,
  gp_execute_confiscate_examine: 121,
}

export const sheetProcessKey = (code: SheetCode) => `Process_1687660983${lastDigitsOfKeys[code]}`

/**
 * The possible steps in their order, each under the field of the sheet into which it writes its opinion. No role says
 * who leads the division or does the legal review, so any officer may take these two steps.
 */
const levels = {
  organizationOpinion: { key: 'division', name: '执法机构负责人审批', role: roles.officer.enName },
  legalOpinion: { key: 'legal', name: '法制审核', role: roles.officer.enName },
  officeOpinion: { key: 'head', name: '机关负责人审批', role: roles.approver.enName },
}

function stepsOf(code: SheetCode): Step[] {
  const { rows } = approvalLayouts[code]
  const levelsOfSheet = Object.entries(levels).filter(([field]) =>
    rows.some((row) => 'opinion' in row && row.opinion === field),
  )
  return levelsOfSheet.map(([field, level]) => ({
    ...level,
    writes: [field],
    buttons: [
      agreeButton,
      ['_flow_back', '退回'],
      ['custom_reject', '拒绝'],
      ['_flow_add_multi_instance', '加签'],
      ...templateButtons,
    ],
  }))
}

for (const code of Object.keys(approvalSheets) as SheetCode[])
  addProcess({
    key: sheetProcessKey(code),
    name: approvalSheets[code].name.replace(/表$/, ''),
    category: '普通程序审批',
    formUrl: DOCUMENT_FORM,
    table: sheetTable(code),
    steps: stepsOf(code),
  })

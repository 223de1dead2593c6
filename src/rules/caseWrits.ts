import { approvalSheets, toCamelCase } from './approvalSheets'

/**
 * The codes of the papers that an approver of an investigation can open, without approval sheets and photocopies. The
 * name of each group is the first part of its papers' address (see `writPath`).
 */
const codesByGroup = {
  gp: 'gp_administer_report gp_administer gp_assign gp_filing_repeal_decision',
  proof: `gp_proof_assistance gp_proof_assist gp_proof_assist_result gp_proof_materials_notice gp_proof_image
    gp_proof_electronic_record gp_proof_photo gp_proof_evid_confirm gp_proof_inquiry_notice gp_proof_inquiry
    gp_proof_siterecord gp_proof_sampling gp_proof_prod_confir gp_proof_entrust gp_proof_results gp_proof_evid
    gp_proof_evid_notice gp_proof_seal_deci gp_proof_seal_record gp_proof_seal_deal gp_proof_seal_extend
    gp_proof_finance_notice gp_proof_product_confirm gp_proof_product_notice gp_proof_stop gp_proof_continue`,
  goods: 'gp_goods_list',
  transfer: 'gp_transfer gp_transfer_crime',
  beforehand: `gp_beforehand_puni_noti_1 gp_beforehand_puni_noti_2 gp_beforehand_promise
    gp_beforehand_statement_record`,
  hear: 'gp_hear_puni_announcement gp_hear_puni_noti gp_hear_authorize gp_hear_record gp_hear_report',
  correction: 'gp_correction_notice gp_command_stop gp_command_dismantle gp_command_refund',
  decision: 'gp_decision_discussion_record gp_decision gp_decision_not',
  delivery: 'gp_delivery_proof gp_delivery_address gp_delivery_notice',
  execute: `gp_execute_pay_fine gp_execute_credit_repair gp_execute_punish_notice
    gp_execute_strengthen_supervise gp_execute_delay gp_execute_chivvy gp_execute_force gp_execute_confiscate`,
  close: 'gp_close_analyse gp_close_cover gp_close_catalogue gp_close_sheet',
}

const groupOfCode = new Map<string, string>()
for (const [code, { group }] of Object.entries(approvalSheets)) groupOfCode.set(code, group)
for (const [group, codes] of Object.entries(codesByGroup)) {
  for (const code of codes.split(/\s+/)) groupOfCode.set(code, group)
}

/**
 * The variable parts of the address `{group}/{kind}/{make}` where the back end makes a paper; undefined for a code of
 * anything else.
 */
export function writPath(code: string) {
  const group = groupOfCode.get(code)
  if (!group) return undefined
  // The notice before a penalty has two forms, "…_1" and "…_2", which share one address.
  const kind = toCamelCase(code.replace(/_[12]$/, ''))
  return { group, kind, make: code === 'gp_goods_list' ? 'documentPreview' : 'download' }
}

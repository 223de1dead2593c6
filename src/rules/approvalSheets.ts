interface Sheet {
  name: string
  /**
   * The first part of two addresses: where the back end makes the sheet's paper (`writPath`), and where it is told that
   * an approval was withdrawn (`withdrawalPathParams`).
   */
  group: string
  /** The sheet prints the number of its case. */
  numbered?: true
}

/** The sheets on which the steps of an investigation are approved, by their codes. */
export const approvalSheets = {
  gp_filing: { name: '立案审批表', group: 'gp', numbered: true },
  gp_filing_no: { name: '不予立案审批表', group: 'gp', numbered: true },
  gp_filing_repeal: { name: '撤销立案审批表', group: 'gp', numbered: true },
  gp_reviproc_casestate: { name: '案件处理意见书', group: 'reviproc', numbered: true },
  gp_decision_approval: { name: '行政处罚决定审批表', group: 'decision', numbered: true },
  gp_close_case: { name: '结案审批表', group: 'close' },
  gp_legal_examine: { name: '法制审核表', group: 'reviproc' },
  gp_proof_sampling_examine: { name: '抽样取证审批表', group: 'proof' },
  gp_proof_evid_examine: { name: '证据先行登记保存审批表', group: 'proof' },
  gp_transfer_examine: { name: '案件移送审批表', group: 'transfer' },
  gp_transfer_crime_examine: { name: '涉嫌犯罪案件移送审批表', group: 'transfer' },
  gp_proof_stop_examine: { name: '案件中止调查审批表', group: 'proof', numbered: true },
  gp_proof_continue_examine: { name: '案件恢复调查审批表', group: 'proof', numbered: true },
  gp_decision_not_approval: { name: '不予行政处罚决定审批表', group: 'decision', numbered: true },
  gp_proof_seal_examine: { name: '查封（扣押）审批表', group: 'proof' },
  gp_proof_seal_deal_examine: { name: '查封（扣押）处理审批表', group: 'proof' },
  gp_proof_seal_extend_examine: { name: '查封（扣押）延期审批表', group: 'proof' },
  gp_case_report_deal_examine: { name: '举报处理审批表', group: 'receive' },
  gp_source_register_examine: { name: '案件来源登记表', group: 'gp', numbered: true },
  gp_beforehand_review_opinion: { name: '陈述申辩复核意见书', group: 'beforehand' },
  gp_execute_delay_pay_examine: { name: '延期（分期）缴纳罚款审批表', group: 'execute' },
  gp_execute_confiscate_examine: { name: '罚没物品处理审批表', group: 'execute' },
} as const satisfies Record<string, Sheet>

export type SheetCode = keyof typeof approvalSheets

export const hasCaseNumber = (code: SheetCode) => 'numbered' in approvalSheets[code]

export const isSheet = (code: string | undefined): code is SheetCode => !!code && code in approvalSheets

/** "gp_close_case" for the table "process_gp_close_case"; undefined for a table that holds no sheets. */
export function sheetOfTable(table: string | undefined) {
  const code = table?.replace(/^process_/, '')
  const hadPrefix = table !== code
  return hadPrefix && isSheet(code) ? code : undefined
}

export const sheetTable = (code: SheetCode) => `process_${code}`

export const toCamelCase = (code: string) =>
  code.replace(/_(\w)/g, (_, letter: string) => letter.toUpperCase())

/** Where sheets are read and get their opinions: those of the kind "gp_close_case" under "processGpCloseCase". */
export const sheetPath = (code: string) => toCamelCase(`process_${code}`)

/**
 * Where the back end is told that the approval of a sheet, or a step of it, was withdrawn: for the kind "gp_close_case"
 * under "close/gpCloseCase".
 */
export const withdrawalPathParams = (code: SheetCode) => ({
  group: approvalSheets[code].group,
  kind: toCamelCase(code),
})

/** The steps of an inspection, in the order in which they lead on. */
const inspectionSteps = [
  'number',
  'officers',
  'object',
  'address',
  'items',
  'siteCheck',
  'result',
  'record',
] as const
export type InspectionStep = (typeof inspectionSteps)[number]

/** What an inspection has, as far as its steps depend on it. */
export interface InspectionState {
  caseno?: string
  inspChecklistPersonList?: readonly object[]
  inspObject?: object
  address?: string
  isExistsSubjectInsp?: boolean
  isExistsProductInsp?: boolean
  inspDesc?: string
  isInspComplete?: string
}

const filled = (text?: string) => !!text?.trim()

const done: Record<InspectionStep, (check: InspectionState) => boolean> = {
  number: (check) => filled(check.caseno),
  officers: (check) => (check.inspChecklistPersonList?.length ?? 0) >= 2,
  object: (check) => !!check.inspObject,
  address: (check) => filled(check.address),
  items: (check) => !!check.isExistsSubjectInsp || !!check.isExistsProductInsp,
  // Answers can be added until the record is signed.
  siteCheck: (check) => check.isInspComplete === '1',
  result: (check) => filled(check.inspDesc),
  record: (check) => check.isInspComplete === '1',
}

export const isStepDone = (step: InspectionStep, check: InspectionState) => done[step](check)

/** What an officer does after a step: the next one that is open, or the record, where every way ends. */
export function nextStep(after: InspectionStep, check: InspectionState): InspectionStep {
  const later = inspectionSteps.slice(inspectionSteps.indexOf(after) + 1)
  return later.find((step) => !isStepDone(step, check)) ?? 'record'
}

/** What a record can't be signed without, as the officer is told. */
export function inspectionSigningFault(check: InspectionState): string | undefined {
  if (!isStepDone('number', check)) return '请输入检查单号'
  if (!isStepDone('officers', check)) return '至少选择两个检查人员'
  if (!isStepDone('object', check)) return '请选择检查对象'
  // What was looked at may also be written by hand alone.
  return isStepDone('items', check) || isStepDone('result', check) ? undefined : '请选择检查项目'
}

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

/** The fields of an inspection that tell which of its steps are done. */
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

const doneTests: Record<InspectionStep, (check: InspectionState) => boolean> = {
  number: (check) => filled(check.caseno),
  officers: (check) => (check.inspChecklistPersonList?.length ?? 0) >= 2,
  object: (check) => !!check.inspObject,
  address: (check) => filled(check.address),
  items: (check) => !!check.isExistsSubjectInsp || !!check.isExistsProductInsp,
  // Officers can add answers until the record is signed, so this step is never done before.
  siteCheck: (check) => check.isInspComplete === '1',
  result: (check) => filled(check.inspDesc),
  record: (check) => check.isInspComplete === '1',
}

export const isStepDone = (step: InspectionStep, check: InspectionState) => doneTests[step](check)

/** The step to which an officer goes on: the next one that isn't done, or else the record, which is the last one. */
export function nextStep(after: InspectionStep, check: InspectionState): InspectionStep {
  const later = inspectionSteps.slice(inspectionSteps.indexOf(after) + 1)
  return later.find((step) => !isStepDone(step, check)) ?? 'record'
}

/** What an inspection lacks before its record can be signed, as the officer is told; undefined if it lacks nothing. */
export function inspectionSigningFault(check: InspectionState): string | undefined {
  if (!isStepDone('number', check)) return '请输入检查单号'
  if (!isStepDone('officers', check)) return '至少选择两个检查人员'
  if (!isStepDone('object', check)) return '请选择检查对象'
  // Officers may choose what they inspect, or only write about it by hand.
  const saysWhatWasInspected = isStepDone('items', check) || isStepDone('result', check)
  return saysWhatWasInspected ? undefined : '请选择检查项目'
}

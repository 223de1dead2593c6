import { expect, it } from 'vitest'
import { nextStep, type InspectionState, type InspectionStep } from './inspectionSteps'

const numbered = { caseno: '青农检〔2026〕1' }
const open = { isInspComplete: '0' }
const signed = { isInspComplete: '1' }
const begun = { ...numbered, ...open, inspChecklistPersonList: [{}, {}], inspObject: {} }
const chosen = { ...begun, address: '田园路18号', isExistsProductInsp: true }

it.each<[after: InspectionStep, check: InspectionState, next: InspectionStep]>([
  ['number', numbered, 'officers'],
  ['number', { ...begun, inspChecklistPersonList: [{}] }, 'officers'],
  ['number', { ...chosen, inspObject: undefined }, 'object'],
  // Only later steps count: the number is still missing here.
  ['officers', open, 'object'],
  ['object', open, 'address'],
  ['object', { ...chosen, address: ' ' }, 'address'],
  ['address', begun, 'items'],
  ['address', chosen, 'siteCheck'],
  ['address', { ...chosen, inspDesc: '台账' }, 'siteCheck'],
  ['items', chosen, 'siteCheck'],
  ['siteCheck', chosen, 'result'],
  ['siteCheck', { ...chosen, inspDesc: '台账' }, 'record'],
  ['result', chosen, 'record'],
  ['address', { ...chosen, ...signed }, 'result'],
  ['address', { ...chosen, ...signed, inspDesc: '台账' }, 'record'],
])('after %s of %o comes %s', (after, check, next) => {
  expect(nextStep(after, check)).toBe(next)
})

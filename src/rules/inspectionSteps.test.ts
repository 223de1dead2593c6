/*
 * Checks which step `nextStep` proposes after a given one, as rows of a table. The sample
 * inspections build on one another, each spread adding the fields that complete further steps, so
 * a change to an early one reaches the rows of all later ones.
 */
import { expect, it } from 'vitest'
import { nextStep, type InspectionState, type InspectionStep } from './inspectionSteps'

const unsigned = { isInspComplete: '0' }
const signed = { isInspComplete: '1' }
const withNumber = { caseno: '青农检〔2026〕1' }
/**
 * Two empty objects are enough, since only the length of the list is tested.
 */
const withObject = { ...withNumber, ...unsigned, inspChecklistPersonList: [{}, {}], inspObject: {} }
const withItems = { ...withObject, address: '田园路18号', isExistsProductInsp: true }
const withResult = { ...withItems, inspDesc: '台账' }

it.each<[after: InspectionStep, check: InspectionState, next: InspectionStep]>([
  ['number', withNumber, 'officers'],
  // One officer isn't enough.
  ['number', { ...withObject, inspChecklistPersonList: [{}] }, 'officers'],
  ['number', { ...withItems, inspObject: undefined }, 'object'],
  // Only later steps count: the number is still missing here.
  ['officers', unsigned, 'object'],
  ['object', unsigned, 'address'],
  ['object', { ...withItems, address: ' ' }, 'address'],
  ['address', withObject, 'items'],
  ['address', withItems, 'siteCheck'],
  ['address', withResult, 'siteCheck'],
  ['items', withItems, 'siteCheck'],
  ['siteCheck', withItems, 'result'],
  ['siteCheck', withResult, 'record'],
  ['result', withItems, 'record'],
  // The check on site is done once the record is signed.
  ['address', { ...withItems, ...signed }, 'result'],
  ['address', { ...withResult, ...signed }, 'record'],
])('from the step "%s" of the inspection %o the officer goes on to "%s"', (after, check, next) => {
  // In the last row every later step is done, so the search finds nothing and the fallback gives
  // "record".
  expect(nextStep(after, check)).toBe(next)
})

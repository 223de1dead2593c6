import { isStepDone, nextStep, type InspectionStep } from '@/rules/inspectionSteps'
import { currentCheck, loadCurrentCheckOrTip } from '@/services/openCheck'
import { currentUser } from '@/services/session'
import { back, backTo, openPage, replacePage, topRoute } from '@/stack'
import type { Route } from '@/stack/pageTable'
import { isWrittenResultOutdated } from './findings'

const HUB = 'pages/lawEnforcementCheck/checkRecord'

/** Where a unit's records are kept depends on its kind of region; undefined where that isn't here. */
export function recordRoute() {
  const region = String(currentUser()?.companyDTO.regionType ?? '')
  if (region === '2') return 'pages/lawEnforcementCheck/checkRecord/animalCheckRecordList'
  return region === '1' || !region ? 'pages/lawEnforcementCheck/checkRecord/checkRecord' : undefined
}

export const stepRoutes = {
  number: 'pages/lawEnforcementCheck/checkNo/checkNo',
  officers: 'pages/lawEnforcementCheck/checkPerson/checkPerson',
  object: 'pages/lawEnforcementCheck/checkObject/checkObject',
  address: 'pages/lawEnforcementCheck/checkAddress/checkAddress',
  items: 'pages/lawEnforcementCheck/checkProject/checkProject',
  siteCheck: 'pages/lawEnforcementCheck/liveCheck/liveCheck',
  result: 'pages/lawEnforcementCheck/checkResult/checkResult',
} as const satisfies Partial<Record<InspectionStep, Route>>

/** After a restart there is nothing of the inspection below the page in view. */
export const goToHub = () => backTo(HUB) || replacePage(HUB, { id: currentCheck()?.checklistId })
export const goToSiteCheck = () => backTo(stepRoutes.siteCheck) || replacePage(stepRoutes.siteCheck)

/** From a step that is done to the next one that is open, which takes its page's place above the hub. */
export async function goToNextStep(after: InspectionStep) {
  const from = topRoute()
  // A check on site saves nothing here, so without a network he goes on with what the phone has.
  const check = (await loadCurrentCheckOrTip()) ?? (after === 'siteCheck' ? currentCheck() : undefined)
  if (!check) return
  const mayBeStale = (after === 'siteCheck' || after === 'result') && isStepDone('result', check)
  const isStale = mayBeStale && (await isWrittenResultOutdated(check))
  // He may have gone back meanwhile.
  if (topRoute() !== from) return
  const next = isStale ? 'result' : nextStep(after, check)
  const route = next === 'record' ? recordRoute() : stepRoutes[next]
  if (from === HUB) return route && openPage(route)
  if (!route) return back()
  return (route !== from && backTo(route)) || replacePage(route)
}

import { isStepDone, nextStep, type InspectionStep } from '@/rules/inspectionSteps'
import { currentCheck, loadCurrentCheckOrTip } from '@/services/openCheck'
import { currentUser } from '@/services/session'
import { back, backTo, openPage, replacePage, topRoute } from '@/stack'
import type { Route } from '@/stack/pageTable'
import { withLoading } from '@/utils/tipTool'
import { isWrittenResultOutdated } from './findings'

/** The screen that lists the steps of an inspection. */
const HUB = 'pages/lawEnforcementCheck/checkRecord'

/** The types of regions: those with the national form for the record of an inspection, and those with their own. */
const NATIONAL_FORM = '1'
const OWN_FORMS = '2'

/** Units of other regions have no screen for the record. */
export function recordRoute() {
  const regionType = String(currentUser()?.companyDTO.regionType ?? '') || NATIONAL_FORM
  if (regionType === NATIONAL_FORM) return 'pages/lawEnforcementCheck/checkRecord/checkRecord'
  // In spite of its name, this screen lists all of the region's own forms.
  if (regionType === OWN_FORMS) return 'pages/lawEnforcementCheck/checkRecord/animalCheckRecordList'
  return undefined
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

// After a restart of the app, the hub and the check on site may not be open below the page in view. They then take
// the place of that page.
export function backToHub() {
  if (!backTo(HUB)) replacePage(HUB, { id: currentCheck()?.checklistId })
}
export function backToSiteCheck() {
  if (!backTo(stepRoutes.siteCheck)) replacePage(stepRoutes.siteCheck)
}

/** From a step that the officer leaves, opens the next one that isn't done, or else the record. */
export const goToNextStep = (leftStep: InspectionStep) => withLoading(openNextStep(leftStep))

async function openNextStep(leftStep: InspectionStep) {
  const currentRoute = topRoute()
  const loaded = await loadCurrentCheckOrTip()
  // The answers of a check on site wait on the phone, so the officer can go on from there without a network.
  const check = loaded ?? (leftStep === 'siteCheck' ? currentCheck() : undefined)
  if (!check) return
  // The check on site changes the findings, and a colleague may change them while the officer writes the result.
  const mayBeOutdated = leftStep === 'siteCheck' || leftStep === 'result'
  const mustRewriteResult =
    mayBeOutdated && isStepDone('result', check) && (await isWrittenResultOutdated(check))
  // The officer may have left the page while the inspection was loading.
  if (topRoute() !== currentRoute) return
  const next = mustRewriteResult ? 'result' : nextStep(leftStep, check)
  const route = next === 'record' ? recordRoute() : stepRoutes[next]
  if (currentRoute === HUB) {
    if (route) openPage(route)
    return
  }
  if (!route) {
    back()
    return
  }
  // If the result must be rewritten, the next page may be this one. It warns the officer only when it opens,
  // so it is opened anew.
  if (route === currentRoute) {
    replacePage(route)
    return
  }
  // Any other page may be open below. If it isn't, it takes the place of this one, so that the hub stays right below.
  if (!backTo(route)) replacePage(route)
}

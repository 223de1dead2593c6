import { createApp } from 'vue'
import type { SummaryFile } from '@/api/case/simple'
import App from '@/App.vue'
import { MAY_CHANGE, openSimpleCase, setCurrentDocument } from '@/services/openCase'
import { startOperations } from '@/services/operations'
import { back, openPage, relaunch } from '@/stack'
import { connectStack } from '@/stack/stack'
import { connectHttp } from '@/utils/http'
import '@/style.css'

/** On this page the bench measures forms of the app and, to compare, the same fields as the browser's own elements. */

/** The screen over which each of them opens. */
const BELOW = 'pages/privacy/index'
/**
 * The page stack opens only routes of the app, so each test screen borrows one. Those named `bare…` have the browser's
 * own elements.
 */
const routes = {
  form: 'pages/register/worker',
  bareForm: 'pages/register/unit',
  document: 'pages/invesEvidence/checkRecord/infoRecord',
  bareDocument: 'pages/invesEvidence/checkRecord/checkPerson',
  step: 'pages/summaryProcedure/newVersionSumPro/chooseLawBehaviour',
  bareStep: 'pages/summaryProcedure/newVersionSumPro/seeFile',
} as const

startOperations()
connectHttp({ loginEnded: () => {}, deviceId: async () => 'bench' })
connectStack({
  screens: {
    [BELOW]: () => import('./Below.vue'),
    [routes.form]: () => import('./Form.vue'),
    [routes.bareForm]: () => import('./BareForm.vue'),
    [routes.document]: () => import('@/pages/invesEvidence/checkRecord/infoRecord.vue'),
    [routes.bareDocument]: () => import('./BareDocument.vue'),
    [routes.step]: () => import('@/pages/summaryProcedure/newVersionSumPro/chooseLawBehaviour.vue'),
    [routes.bareStep]: () => import('./BareStep.vue'),
  },
  turnScreen: () => {},
  failed: () => {},
  atBottom: () => {},
})
// A new document has no id yet.
setCurrentDocument('siteRecord', '', MAY_CHANGE)
// The step of a fine on the spot finds its case open, as when the officer comes from the case's list of documents.
// `page` is the number of the step at which he goes on.
openSimpleCase({ id: '1', page: 1, lawTypeCode: '1' } as SummaryFile)
// The bench calls these functions.
Object.assign(globalThis, {
  openForm: (name: keyof typeof routes, args: object) =>
    // `openPage` checks the arguments of one route. So TypeScript takes every route here for that of the step.
    openPage(routes[name] as typeof routes.step, args as { id: string }),
  closeForm: () => back(),
})
relaunch(BELOW)
createApp(App).mount('#app')

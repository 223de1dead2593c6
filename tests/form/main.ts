import { createApp } from 'vue'
import App from '@/App.vue'
import { startOperations } from '@/services/operations'
import { openPage, relaunch } from '@/stack'
import { connectStack } from '@/stack/stack'
import '@/style.css'

/** A screen as large as they come, opened over another one. */
const BELOW = 'pages/privacy/index'
const FORM = 'pages/register/worker'

startOperations()
connectStack({
  screens: { [BELOW]: () => import('./Below.vue'), [FORM]: () => import('./Form.vue') },
  turnScreen: () => {},
  failed: () => {},
  atBottom: () => {},
})
Object.assign(globalThis, { openForm: () => openPage(FORM) })
relaunch(BELOW)
createApp(App).mount('#app')

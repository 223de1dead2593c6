import { createApp } from 'vue'
import App from '@/App.vue'
import { startOperations } from '@/services/operations'
import { openPage, relaunch } from '@/stack'
import { connectStack } from '@/stack/stack'
import '@/style.css'

/** A form as large as they come and its fields alone, opened over another screen. */
const BELOW = 'pages/privacy/index'
const FORM = 'pages/register/worker'
const BARE = 'pages/register/unit'

startOperations()
connectStack({
  screens: {
    [BELOW]: () => import('./Below.vue'),
    [FORM]: () => import('./Form.vue'),
    [BARE]: () => import('./Bare.vue'),
  },
  turnScreen: () => {},
  failed: () => {},
  atBottom: () => {},
})
Object.assign(globalThis, { openForm: () => openPage(FORM), openBare: () => openPage(BARE) })
relaunch(BELOW)
createApp(App).mount('#app')

import { createApp } from 'vue'
import App from '@/App.vue'
import { startOperations } from '@/services/operations'
import { applyTheme } from '@/services/theme'
import { relaunch } from '@/stack'
import { connectStack } from '@/stack/stack'
import { defaultThemeColor } from '@/utils/appConfig'
import '@/style.css'

/** Every widget in its states on one page, which no build of the app contains. */
const PLACE = 'pages/privacy/index'

startOperations()
connectStack({
  screens: {
    [PLACE]: () => import('./Gallery.vue'),
    'pages/comPages/webView/web': () => import('@/pages/comPages/webView/web.vue'),
  },
  turnScreen: () => {},
  failed: () => {},
  atBottom: () => {},
})
applyTheme(defaultThemeColor)
relaunch(PLACE)
createApp(App).mount('#app')

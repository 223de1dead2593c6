import { createApp } from 'vue'
import App from '@/App.vue'
import { startOperations } from '@/services/operations'
import { applyTheme } from '@/services/theme'
import { relaunch } from '@/stack'
import { connectStack } from '@/stack/stack'
import { start } from '@/start'
import { defaultThemeColor } from '@/utils/appConfig'
import '@/style.css'

/**
 * A page that shows every widget in its states. No build of the app contains it. It borrows a route of the app, because
 * the page stack opens no others.
 */
const PLACE = 'pages/privacy/index'

function showGallery() {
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
}

// Prompts are pages of the app, so the gallery shows each in a frame that starts the whole app by `?app`.
if (location.search === '?app') start()
else showGallery()
createApp(App).mount('#app')

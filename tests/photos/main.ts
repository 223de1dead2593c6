import { createApp } from 'vue'
import App from '@/App.vue'
import { layerHooks } from '@/platform/layer'
import { startOperations } from '@/services/operations'
import { registerLayer, relaunch } from '@/stack'
import { connectStack } from '@/stack/stack'
import '@/style.css'

/**
 * A page with the widgets that documents with photos share: the photos, the place and the reading of cards. It borrows
 * a route of the app, because the page stack opens no others.
 */
const BORROWED_ROUTE = 'pages/privacy/index'

startOperations()
layerHooks.registerLayer = registerLayer
connectStack({
  screens: {
    [BORROWED_ROUTE]: () => import('./Photos.vue'),
    // The widgets open these two by themselves: a photo in full size, and prompts.
    'pages/lawEnforcementCheck/liveCheck/photoMax': () =>
      import('@/pages/lawEnforcementCheck/liveCheck/photoMax.vue'),
    'components/coverTabbar/index': () => import('@/components/coverTabbar/index.vue'),
  },
  turnScreen: () => {},
  failed: () => {},
  atBottom: () => {},
})
relaunch(BORROWED_ROUTE)
createApp(App).mount('#app')

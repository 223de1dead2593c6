import { createApp } from 'vue'
import App from '@/App.vue'
import { layerHooks } from '@/platform/layer'
import { startOperations } from '@/services/operations'
import { openLayer, relaunch } from '@/stack'
import { connectStack } from '@/stack/stack'
import '@/style.css'

/** What documents with pictures share, on a page of its own. */
const PLACE = 'pages/privacy/index'

startOperations()
layerHooks.registerOverlay = openLayer
connectStack({
  screens: {
    [PLACE]: () => import('./Photos.vue'),
    'pages/lawEnforcementCheck/liveCheck/photoMax': () =>
      import('@/pages/lawEnforcementCheck/liveCheck/photoMax.vue'),
    'components/coverTabbar/index': () => import('@/components/coverTabbar/index.vue'),
  },
  turnScreen: () => {},
  failed: () => {},
  atBottom: () => {},
})
relaunch(PLACE)
createApp(App).mount('#app')

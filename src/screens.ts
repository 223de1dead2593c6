import { isRoute } from '@/stack/pageTable'

/** A screen's file lies at its route; what lies beside it in other folders is no screen. */
const files = import.meta.glob([
  './pages/**/*.vue',
  './components/{coverTabbar,pageHorizontal}/*.vue',
  './components/model/pageModel.vue',
  '!./pages/**/parts/**',
])

export const screens = Object.fromEntries(
  Object.entries(files).flatMap(([file, load]) => {
    const route = file.slice('./'.length, -'.vue'.length)
    return isRoute(route) ? [[route, load]] : []
  }),
)

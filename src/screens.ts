import type { Component } from 'vue'
import { isRoute } from '@/stack/pageTable'

/** A screen's file lies at its route; what lies beside it in other folders is no screen. */
const files = import.meta.glob<Component>([
  './pages/**/*.vue',
  './components/{coverTabbar,pageHorizontal}/*.vue',
  './components/model/pageModel.vue',
  '!./pages/**/parts/**',
  '!./pages/login/*Login.vue',
])
/** Who isn't signed in begins there, and has nothing to wait for. */
const logins = import.meta.glob<Component>('./pages/login/*Login.vue', { eager: true, import: 'default' })

export const screens = Object.fromEntries(
  Object.entries({ ...files, ...logins }).flatMap(([file, screen]) => {
    const route = file.slice('./'.length, -'.vue'.length)
    return isRoute(route) ? [[route, screen]] : []
  }),
)

import type { Component } from 'vue'
import { isRoute } from '@/stack/pageTable'

/** The files that may be screens. Their scripts are loaded when they are first opened. */
const files = import.meta.glob<Component>([
  './pages/**/*.vue',
  './components/{coverTabbar,pageHorizontal}/*.vue',
  './components/model/pageModel.vue',
  '!./pages/**/parts/**',
  '!./pages/login/*Login.vue',
])
/** Login pages are part of the app's first script, because officers who aren't signed in begin there. */
const loginFiles = import.meta.glob<Component>('./pages/login/*Login.vue', { eager: true, import: 'default' })

/**
 * The screens by their routes: the route of a screen is the path of its file. For all but the login pages there is a
 * function that loads the screen.
 */
export const screens: Record<string, Component | (() => Promise<Component>)> = {}
for (const [file, screen] of Object.entries({ ...files, ...loginFiles })) {
  const route = file.slice('./'.length, -'.vue'.length)
  if (isRoute(route)) screens[route] = screen
}

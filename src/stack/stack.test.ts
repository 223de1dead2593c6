import { beforeEach, expect, test } from 'vitest'
import { readAddress, writeAddress } from './address'
import { back, choose, openLink, openPage, openRoutes, relaunch, replacePage, switchTab } from './index'
import { pageTable, tabRoutes } from './pageTable'
import {
  back as goBack,
  connectStack,
  currentAddress,
  finishPageChange,
  registerLayer,
  topPage,
} from './stack'

const LIST = 'pages/law/index'
const DETAIL = 'pages/law/detail'
const WITHOUT_SCREEN = 'pages/textPage/index'

const pressBackKey = () => goBack(1, 'system')

beforeEach(() => {
  const screens = Object.fromEntries(Object.keys(pageTable).map((route) => [route, async () => ({})]))
  delete screens[WITHOUT_SCREEN]
  connectStack({ screens })
  switchTab('pages/index/index')
})

/** Mounts a screen for the top page, and notes which of its hooks run. */
function mountScreen() {
  const page = topPage.value!
  const events: string[] = []
  page.hooks.show.push(() => events.push('show'))
  page.hooks.hide.push(() => events.push('hide'))
  page.hooks.close.push(() => events.push('close'))
  page.ready = true
  finishPageChange()
  return { page, events }
}

test('the table begins with the workbench and holds the five tabs', () => {
  const routes = Object.keys(pageTable)
  expect(routes[0]).toBe('pages/index/index')
  expect(Object.entries(pageTable).flatMap(([route, entry]) => ('tab' in entry ? [route] : []))).toEqual(
    expect.arrayContaining([...tabRoutes]),
  )
})

test('every screen has its route', () => {
  const files = import.meta.glob(['../pages/**/*.vue', '!../pages/**/parts/**'])
  const routes = Object.keys(files).map((file) => file.slice('../'.length, -'.vue'.length))
  expect(routes.length).toBeGreaterThan(300)
  expect(routes.filter((route) => !(route in pageTable))).toEqual([])
})

test('each page of an inspection is opened from somewhere else in the app, or by a menu', () => {
  const files: Record<string, string> = import.meta.glob(
    [
      '../**/*.{ts,vue}',
      '!../**/*.{d,test}.ts',
      '!./pageTable.ts',
      '../../backend/areas/quickApplication.ts',
    ],
    { query: '?raw', import: 'default', eager: true },
  )
  const inspectionRoutes = Object.keys(pageTable).filter((route) =>
    route.startsWith('pages/lawEnforcementCheck/'),
  )
  const isOpened = (route: string) =>
    Object.entries(files).some(([file, text]) => file !== `../${route}.vue` && text.includes(`${route}'`))
  // Only menus of other back ends open this page.
  expect(inspectionRoutes.filter((route) => !isOpened(route))).toEqual([
    'pages/lawEnforcementCheck/workTask/workTask',
  ])
})

test.each([
  ['/pages/law/detail?id=7', 'pages/license/index', DETAIL, { id: '7' }],
  ['./detail?name=50%&x=a%26b', LIST, DETAIL, { name: '50%', x: 'a&b' }],
  ['../law/detail', 'pages/index/index', DETAIL, {}],
  [
    '../../summaryProcedure/checkObject',
    'pages/invesEvidence/basicInfo/manualEntry',
    'pages/summaryProcedure/checkObject',
    {},
  ],
])('%s opened from %s', (text, from, route, args) => {
  expect(readAddress(text, from)).toEqual({ route, args })
})

test('arguments arrive as they were given', () => {
  const args = { name: '5% A&B #1=“（）”', json: '{"a":[1,"?"]}' }
  expect(readAddress(writeAddress(LIST, args), '')!.args).toEqual(args)
})

test('a misspelt argument does not compile, and neither does one that the screen never declared', () => {
  // @ts-expect-error -- the screen takes "id"
  openPage(DETAIL, { ID: 7 })
  // @ts-expect-error -- the screen takes no arguments
  openPage(LIST, { id: 7 })
  // @ts-expect-error -- the screen takes "searchKey"
  openPage('pages/license/seed/seedQuery', { searchkey: '玉米' })
})

test('pages below stay, and learn when they are covered and uncovered', () => {
  openPage(LIST)
  const { events } = mountScreen()
  openPage(DETAIL, { id: 7 })
  mountScreen()
  expect(openRoutes()).toEqual(['pages/index/index', LIST, DETAIL])
  back()
  expect(events).toEqual(['show', 'hide', 'show'])
  back(5)
  expect(events.at(-1)).toBe('close')
  expect(openRoutes()).toEqual(['pages/index/index'])
})

test('the back key closes the topmost layer, then asks the page', () => {
  openPage(LIST)
  const { page } = mountScreen()
  // A hook that answers true keeps the page open.
  let keepsPage = true
  page.hooks.back.push((() => keepsPage) as never)
  const closed: string[] = []
  const removeLayer = registerLayer(() => {
    closed.push('layer')
    removeLayer()
  })
  pressBackKey()
  expect([closed, openRoutes().length]).toEqual([['layer'], 2])
  expect(pressBackKey()).toBe(false)
  expect(back()).toBe(false)
  keepsPage = false
  expect(back()).toBe(true)
})

test('a layer stays when a page opens, and closes with the page below it', () => {
  openPage(LIST)
  const closed: string[] = []
  const removeLayer = registerLayer(() => {
    closed.push('camera')
    removeLayer()
  })
  openPage(DETAIL, { id: 7 })
  expect(closed).toEqual([])
  relaunch('pages/login/pwdLogin')
  expect(closed).toEqual(['camera'])
})

test('a chooser that closes or is replaced without a choice answers undefined', async () => {
  const first = choose(LIST)
  back()
  expect(await first).toBeUndefined()
  const second = choose(LIST)
  replacePage(DETAIL, { id: '7' })
  expect(await second).toBeUndefined()
})

test('after a restart the app goes on at the topmost page that is no chooser', () => {
  openPage(DETAIL, { id: 7 })
  choose(LIST)
  expect(currentAddress()).toBe(`/${DETAIL}?id=7`)
  openPage(LIST)
  expect(currentAddress()).toBe(`/${LIST}`)
})

test('a route without a screen opens nothing, and neither does a name that is no route', () => {
  expect(openPage(WITHOUT_SCREEN)).toBeUndefined()
  expect(openLink('/pages/nowhere')).toBe(false)
  expect(openRoutes()).toEqual(['pages/index/index'])
})

test('tabs stay alive; a relaunch closes everything', () => {
  const workbench = mountScreen()
  switchTab('pages/my/index')
  openPage(LIST)
  switchTab('pages/index/index')
  expect(topPage.value).toBe(workbench.page)
  relaunch('pages/login/pwdLogin')
  expect(workbench.events.at(-1)).toBe('close')
  expect(openRoutes()).toEqual(['pages/login/pwdLogin'])
})

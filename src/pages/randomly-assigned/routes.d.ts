import type { DrawArea, DrawFilter } from '@/api/randomDraw'
import type { Interval, KindShares, ListedShares } from './parts/drawForm'

declare module '@/stack' {
  interface Pages {
    'pages/randomly-assigned/create/create': {
      args: {
        /** Missing for a new task, which says its type instead. */
        id?: string
        taskType?: string
      }
    }
    'pages/randomly-assigned/search/search': { args: { taskType: string } }
    'pages/randomly-assigned/preview/preview': { args: { id: string } }
    'pages/randomly-assigned/components/radio-page': { handed: KindShares; answer: KindShares }
    'pages/randomly-assigned/components/red-black-page': { handed: ListedShares; answer: ListedShares }
    'pages/randomly-assigned/components/interval-page': { handed: Interval; answer: Interval }
    'pages/randomly-assigned/components/area-page': {
      /**
       * `areas` are those of one group of inspectors, `taken` those of the other groups. `filter` says which objects
       * are counted in each area.
       */
      handed: { filter: DrawFilter; areas: DrawArea[]; taken: DrawArea[] }
      answer: DrawArea[]
    }
  }
}

import type { Interval, KindShares, ListedShares } from './parts/drawForm'

declare module '@/stack' {
  interface Pages {
    'pages/randomly-assigned/create/create': {
      args: {
        /** Missing for a new task. */
        id?: string
      }
    }
    'pages/randomly-assigned/preview/preview': { args: { id: string } }
    'pages/randomly-assigned/components/radio-page': { handed: KindShares; answer: KindShares }
    'pages/randomly-assigned/components/red-black-page': { handed: ListedShares; answer: ListedShares }
    'pages/randomly-assigned/components/interval-page': { handed: Interval; answer: Interval }
  }
}

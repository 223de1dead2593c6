import type { ListType } from '@/api/redBlackList'

declare module '@/stack' {
  interface Pages {
    'pages/redAndBlacklist/index': {
      args: { navTitle?: string }
      offers: { reload(): void; refreshData(redBlackListId: string): void }
    }
    'pages/redAndBlacklist/add': { args: { type: ListType } }
    'pages/redAndBlacklist/search': { offers: { refreshData(): void } }
    'pages/redAndBlacklist/searchList': {
      args: { type?: ListType | ''; searchKey: string }
      offers: { refreshData(redBlackListId: string): void }
    }
    /** `title` 2: opened from the record of all listings. */
    'pages/redAndBlacklist/details': { args: { id: string; title?: string } }
  }
}

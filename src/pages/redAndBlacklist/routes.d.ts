/*
 * Merges the pages of the red and black lists into `Pages` of `@/stack`, so that their paths and
 * arguments are type-checked.
 */
import type { ListType } from '@/api/redBlackList'

declare module '@/stack' {
  interface Pages {
    'pages/redAndBlacklist/index': {
      args: { navTitle?: string }
    }
    'pages/redAndBlacklist/add': { args: { type: ListType } }
    'pages/redAndBlacklist/searchList': {
      args: { type?: ListType | ''; searchKey: string }
    }
    /** `title` 2: opened from the record of all listings. */
    'pages/redAndBlacklist/details': { args: { id: string; title?: string } }
  }
}

import type { Suggestion } from '../common'
import { get, type PageQuery } from '../operation'
import { PDT_PATH, SYS_PATH } from '../paths'

/** A chip that puts into the search bar a text for which officers search again and again. */
export interface QuickInputItem {
  label: string
  /** 1 inserts the label, 2 opens the provinces, 3 the years, 4 the values in `children`. */
  type: number
  /** The texts to choose from. Those of a chip for years come from `SearchPage`, not from the back end. */
  children?: string[]
}

export interface LicenseMenuEntry {
  id: string
  name: string
  /** The look-up's route, with a leading slash. */
  href: string
  icon: string
  quickApplicationIconColor: string
}

export interface LicenseMenuGroup {
  name: string
  children: LicenseMenuEntry[]
}

export const licenseHubApi = {
  licenseList: get<void, LicenseMenuGroup[]>(SYS_PATH + '/app/sys/menu/getPdtModules'),
  quickList: get<{ quickInputType: number }, QuickInputItem[]>(
    PDT_PATH + '/app/pdt/quickinput/pdtQuickInput/list',
  ),
}

export interface LookupQuery extends PageQuery {
  searchKey?: string
}

export interface LookupTotals {
  sumCount: number
  /** Of these, no longer valid. */
  expireCount: number
}

/** The first page of a search, and for each field `F` the values by which the search can be narrowed. */
export type Narrowable<R, F extends string> = { data: R[] } & {
  [field in F]?: { id: string; label: string }[]
}

/**
 * The search in a registry, and its suggestions. The last part of `registryPath` is the module code under which
 * searches are remembered. `Q` are the registry's own fields of a search, `A` is how it answers a page of rows.
 */
export function registryApi<R, Q extends object = {}, A = R[]>(registryPath: string) {
  const path = PDT_PATH + registryPath
  return {
    list: get<LookupQuery & Q, A>(path + '/list', { history: registryPath.split('/').at(-1) }),
    thinkList: get<{ searchKey: string } & Q, Suggestion[]>(path + '/link'),
  }
}

/** For registries whose records expire: how many match a search, and how many of these have expired. */
export function totalsApi<Q extends object = {}>(registryPath: string) {
  return {
    getTotal: get<{ searchKey: string } & Q, LookupTotals>(PDT_PATH + registryPath + '/expireStatistics'),
  }
}

/** `Q` has the fields by which the record is asked for. */
export function detailApi<R, Q extends object = { id: string }>(registryPath: string) {
  return { detail: get<Q, R>(PDT_PATH + registryPath + '/queryById') }
}

/** If the records expire, use `expiringLookupApi`, or add `totalsApi`. */
export const lookupApi = <R, Q extends object = {}, A = R[]>(registryPath: string) => ({
  ...registryApi<R, Q, A>(registryPath),
  ...detailApi<R>(registryPath),
})

export const expiringLookupApi = <R, Q extends object = {}>(registryPath: string) => ({
  ...lookupApi<R, Q>(registryPath),
  ...totalsApi<Q>(registryPath),
})

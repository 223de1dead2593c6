import { isRoute, type Route } from './pageTable'

export type Args = Record<string, string>

/** The arguments of a page as callers pass them. An address holds them as texts, and leaves out missing ones. */
export type GivenArgs = Record<string, string | number | boolean | undefined | null>

/** The route that a path names, which may be relative to the page `from`. */
function routeOf(path: string, from: string) {
  if (path.startsWith('/')) return path.slice(1)
  if (!path.startsWith('.')) return path
  const parts = from.split('/').slice(0, -1)
  for (const step of path.split('/')) {
    if (step === '..') parts.pop()
    else if (step !== '.') parts.push(step)
  }
  return parts.join('/')
}

/**
 * Reads an address such as "/pages/law/detail?id=7" or "../law/detail", which may be relative to the page `from`;
 * undefined when it names no route.
 */
export function readAddress(text: string, from = ''): { route: Route; args: Args } | undefined {
  const [path, ...queryParts] = text.split('?')
  const route = routeOf(path, from)
  if (!isRoute(route)) return undefined
  // `URLSearchParams` would read a plus sign as a blank.
  const query = queryParts.join('?').replaceAll('+', '%2B')
  return { route, args: Object.fromEntries(new URLSearchParams(query)) }
}

export function writeAddress(route: Route, args: Args) {
  const query = Object.entries(args).map(
    ([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(value)}`,
  )
  return '/' + route + (query.length ? '?' + query.join('&') : '')
}

export function textArgs(given: GivenArgs = {}): Args {
  const args: Args = {}
  for (const [name, value] of Object.entries(given)) {
    if (value !== undefined && value !== null) args[name] = String(value)
  }
  return args
}

import { isRoute, type Route } from './pageTable'

export type Args = Record<string, string>

/** What a caller may pass; it travels as text. */
export type GivenArgs = Record<string, string | number | boolean | undefined | null>

/** A "%" that begins no escape stays as it is. */
function decode(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text.replace(/(?:%[0-9a-f]{2})+/gi, (escapes) => {
      try {
        return decodeURIComponent(escapes)
      } catch {
        return escapes
      }
    })
  }
}

function resolve(path: string, from: string) {
  if (path.startsWith('/')) return path.slice(1)
  if (!path.startsWith('.')) return path
  const parts = from.split('/').slice(0, -1)
  for (const step of path.split('/')) {
    if (step === '..') parts.pop()
    else if (step !== '.') parts.push(step)
  }
  return parts.join('/')
}

/** Reads a ready-made address such as "/pages/law/detail?id=7" or "../law/detail"; undefined when it names no screen. */
export function readAddress(text: string, from: string): { route: Route; args: Args } | undefined {
  const cut = text.indexOf('?')
  const route = resolve(cut < 0 ? text : text.slice(0, cut), from)
  if (!isRoute(route)) return undefined
  const args: Args = {}
  for (const pair of cut < 0 ? [] : text.slice(cut + 1).split('&')) {
    const [name, ...value] = pair.split('=')
    if (name) args[decode(name)] = decode(value.join('='))
  }
  return { route, args }
}

export function writeAddress(route: Route, args: Args) {
  const query = Object.entries(args).map(
    ([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(value)}`,
  )
  return '/' + route + (query.length ? '?' + query.join('&') : '')
}

export function textArgs(given: GivenArgs = {}): Args {
  return Object.fromEntries(
    Object.entries(given).flatMap(([name, value]) =>
      value === undefined || value === null ? [] : [[name, String(value)]],
    ),
  )
}

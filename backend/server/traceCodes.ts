import type { TraceCodeResult } from '@/api/desktop'

type Resolver = (code: string) => TraceCodeResult | undefined

const resolvers: Resolver[] = []

/** Each product family knows its own codes; the first that recognises one answers. */
export function addTraceCodes(resolve: Resolver) {
  resolvers.push(resolve)
}

export function resolveCode(code: string): TraceCodeResult {
  for (const resolve of resolvers) {
    const found = resolve(code)
    if (found) return found
  }
  return { type: '', data: null }
}

import type { TraceCodeResult } from '@/api/desktop'

type Resolver = (code: string) => TraceCodeResult | undefined

const resolvers: Resolver[] = []

/** Adds a function that reads the trace codes of one product family, and answers undefined for all other codes. */
export function addTraceCodes(resolve: Resolver) {
  resolvers.push(resolve)
}

export function resolveCode(code: string): TraceCodeResult {
  for (const resolve of resolvers) {
    const result = resolve(code)
    if (result) return result
  }
  return { type: '', data: null }
}

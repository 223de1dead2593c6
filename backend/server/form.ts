type Nested = { [key: string]: unknown }

const unsafe = new Set(['__proto__', 'constructor', 'prototype'])
const LONGEST_LIST = 10_000

/** Reads a form whose keys name nested fields: `a.b`, `list[0].name`. */
export function parseForm(text: string): Nested {
  const result: Nested = {}
  for (const [key, value] of new URLSearchParams(text)) {
    const path = key.match(/[^.[\]]+/g) ?? []
    if (path.some((part) => unsafe.has(part))) continue
    let place: unknown = result
    path.forEach((part, i) => {
      // A key that contradicts an earlier one finds a text where its list or record should be.
      if (typeof place !== 'object') return
      if (Array.isArray(place) && Number(part) > LONGEST_LIST) return
      const here = place as Nested
      if (i === path.length - 1) here[part] = value
      else place = here[part] ??= /^\d+$/.test(path[i + 1]) ? [] : {}
    })
  }
  return result
}

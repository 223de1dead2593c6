type Nested = { [key: string]: unknown }

/** Names that would reach into JavaScript's own objects. */
const unsafe = new Set(['__proto__', 'constructor', 'prototype'])
const LONGEST_LIST = 10_000

/** Reads a form whose keys name nested fields: `a.b`, `list[0].name`. */
export function parseForm(text: string): Nested {
  const result: Nested = {}
  for (const [key, value] of new URLSearchParams(text)) {
    const path = key.match(/[^.[\]]+/g) ?? []
    if (path.some((part) => unsafe.has(part))) continue
    // Goes down along the path, from one list or record to the next.
    let container: unknown = result
    for (const [index, part] of path.entries()) {
      // A key that contradicts an earlier one finds a text where its list or record should be.
      if (typeof container !== 'object') break
      // Anything else in place of an index could change the list itself, such as its `length`.
      const isIndex = /^\d+$/.test(part) && Number(part) <= LONGEST_LIST
      if (Array.isArray(container) && !isIndex) break
      const fields = container as Nested
      if (index === path.length - 1) {
        fields[part] = value
        break
      }
      const isListNext = /^\d+$/.test(path[index + 1])
      fields[part] ??= isListNext ? [] : {}
      container = fields[part]
    }
  }
  return result
}

type Nested = { [key: string]: unknown }

/** Reads a form whose keys name nested fields: `a.b`, `list[0].name`. */
export function parseForm(text: string): Nested {
  const result: Nested = {}
  for (const [key, value] of new URLSearchParams(text)) {
    const path = key.match(/[^.[\]]+/g) ?? []
    if (path.some((part) => part === '__proto__' || part === 'constructor' || part === 'prototype')) continue
    let place = result
    path.forEach((part, i) => {
      if (i === path.length - 1) place[part] = value
      else place = (place[part] ??= /^\d+$/.test(path[i + 1]) ? [] : {}) as Nested
    })
  }
  return result
}

/**
 * Reads a record or list that an address carries as JSON. Returns `otherwise` if the text is missing or
 * damaged, as in an address that was cut short.
 */
export function readJson<T>(text: string | undefined): T | undefined
export function readJson<T>(text: string | undefined, otherwise: T): T
export function readJson<T>(text: string | undefined, otherwise?: T) {
  try {
    return text ? ((JSON.parse(text) as T | null) ?? otherwise) : otherwise
  } catch {
    return otherwise
  }
}

/** Records and lists travel in addresses as JSON text. What can't be read, or was cut short, counts as absent. */
export function readJson<T>(text: string | undefined): T | undefined
export function readJson<T>(text: string | undefined, otherwise: T): T
export function readJson<T>(text: string | undefined, otherwise?: T) {
  try {
    return text ? ((JSON.parse(text) as T | null) ?? otherwise) : otherwise
  } catch {
    return otherwise
  }
}

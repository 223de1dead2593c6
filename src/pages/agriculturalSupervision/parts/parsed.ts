/** A record that came with the address; nothing when there is none, or somebody has changed it. */
export function parsed<T>(text: string | undefined): T | undefined {
  try {
    return (JSON.parse(text || 'null') as T | null) ?? undefined
  } catch {
    return undefined
  }
}

const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }

/** A text as it stands in HTML, also inside a quoted attribute. */
export function escapeHtml(text: string) {
  return text.replace(/[&<>"]/g, (sign) => entities[sign])
}

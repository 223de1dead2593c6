const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }

/** A text as it stands in HTML, also inside an attribute in double quotes. */
export function escapeHtml(text: string) {
  return text.replace(/[&<>"]/g, (sign) => entities[sign])
}

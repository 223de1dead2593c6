import { Clipboard } from '@capacitor/clipboard'

/** For pages that came over plain http, where browsers offer no clipboard. */
function copySelected(text: string) {
  const field = document.createElement('textarea')
  field.value = text
  document.body.append(field)
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  return copied
}

export async function copyText(text: string): Promise<boolean> {
  try {
    await Clipboard.write({ string: text })
    return true
  } catch {
    return copySelected(text)
  }
}

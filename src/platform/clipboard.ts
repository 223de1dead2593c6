import { Clipboard } from '@capacitor/clipboard'

/** An older way to copy, for pages that came over plain HTTP: there browsers offer no clipboard. */
function copyBySelection(text: string) {
  const field = document.createElement('textarea')
  field.value = text
  document.body.append(field)
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  return copied
}

/** False if the browser allows neither way. */
export async function copyText(text: string): Promise<boolean> {
  try {
    await Clipboard.write({ string: text })
    return true
  } catch {
    return copyBySelection(text)
  }
}

import { Share } from '@capacitor/share'
import { answer } from './answers'
import { copyText } from './clipboard'

export interface Shared {
  title?: string
  text?: string
  url?: string
}

/** Opens the system's share sheet. Without one the text lies in the clipboard, ready to be pasted. */
export async function share(content: Shared): Promise<'shared' | 'copied' | 'cancelled' | 'missing'> {
  const set = answer('shared')
  if (set) {
    set.push(content)
    return 'shared'
  }
  if ((await Share.canShare()).value) {
    try {
      await Share.share(content)
      return 'shared'
    } catch {
      return 'cancelled'
    }
  }
  const text = [content.text, content.url].filter(Boolean).join(' ')
  return (await copyText(text)) ? 'copied' : 'missing'
}

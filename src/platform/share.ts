import { Share } from '@capacitor/share'
import { testAnswer } from './answers'
import { copyText } from './clipboard'

export interface SharedContent {
  title?: string
  text?: string
  url?: string
}

/** Opens the system's share sheet. Without one the text lies in the clipboard, ready to be pasted. */
export async function share(content: SharedContent): Promise<'shared' | 'copied' | 'cancelled' | 'missing'> {
  const set = testAnswer('shared')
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

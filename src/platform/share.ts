import { Share } from '@capacitor/share'
import { answer } from './answers'
import { copyText } from './clipboard'

export interface Shared {
  title?: string
  text?: string
  url?: string
}

/** Without a share sheet the text lies in the clipboard, ready to be pasted. */
type ShareAnswer = 'shared' | 'copied' | 'cancelled' | 'missing'

async function share(content: Shared): Promise<ShareAnswer> {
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

/** Hands a link to the system's share sheet. */
export function shareLink(url: string, { title, text }: Omit<Shared, 'url'> = {}) {
  return share({ title, text, url })
}

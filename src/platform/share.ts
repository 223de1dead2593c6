import { Share } from '@capacitor/share'
import { testAnswer } from './answers'
import { copyText } from './clipboard'

export interface SharedContent {
  title?: string
  text?: string
  url?: string
}

/**
 * Opens the system's share sheet. If there is none, copies the text, so that the officer can paste it. Answers
 * `missing` if that isn't possible either.
 */
export async function share(content: SharedContent): Promise<'shared' | 'copied' | 'cancelled' | 'missing'> {
  // A test gives a list, and finds in it afterwards what the officer would have shared.
  const listOfTest = testAnswer('shared')
  if (listOfTest) {
    listOfTest.push(content)
    return 'shared'
  }
  const { value: canShare } = await Share.canShare()
  if (canShare) {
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

import { back } from '@/stack'
import { tip } from '@/utils/tipTool'

/**
 * Closes a page that can't work without the record it was opened with, which a reload has removed from memory.
 * The text tells the officer what to do again.
 */
export function tipAndClose(text: string) {
  tip(text)
  back()
}

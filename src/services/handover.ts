import { back } from '@/stack'
import { tip } from '@/utils/tipTool'

/** After a reload a page has lost the record it was opened with: it says what to do again, and closes. */
export function tipAndClose(text: string) {
  tip(text)
  back()
}

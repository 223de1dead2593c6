import { openPage } from '@/stack'
import type { Folder } from './folders'

/** Opens a mail. Its page finds the mail's folder by the title. */
export function openMail(id: string, folder: Folder) {
  openPage('pages/mailbox/detail', { id, pageTitle: folder.title })
}

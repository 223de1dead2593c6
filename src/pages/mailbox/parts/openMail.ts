import { openPage } from '@/stack'
import type { Folder } from './folders'

/** The page of a mail finds the mail's folder by the title. */
export function openMail(id: string, folder: Folder) {
  openPage('pages/mailbox/detail', { id, pageTitle: folder.title })
}

import { openPage } from '@/stack'
import type { Folder } from './folders'

export function openMail(id: string, folder: Folder) {
  openPage('pages/mailbox/detail', { id, pageTitle: folder.title })
}

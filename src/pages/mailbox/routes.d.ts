import type { Mail } from '@/api/mailMessage'
import type { PagedList } from '@/components/list/usePagedList'

declare module '@/stack' {
  interface Pages {
    'pages/mailbox/mailList': {
      args: {
        /** The folder's. */
        title: string
      }
      offers: { mails: PagedList<Mail> }
    }
    'pages/mailbox/search': { args: { pageTitle: string } }
    'pages/mailbox/detail': {
      args: {
        id: string
        /** The folder's. */
        pageTitle: string
      }
      events: {
        read: string
        deleted: string
        /** A draft was kept, or a mail sent. */
        saved: string
      }
    }
  }
}

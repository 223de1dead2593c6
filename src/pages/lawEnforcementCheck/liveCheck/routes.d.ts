import type { Photo } from '@/components/photo/photoPage'

declare module '@/stack' {
  interface Pages {
    'pages/lawEnforcementCheck/liveCheck/photoMax': {
      args: {
        /** Who owns the pictures. */
        isRequest?: string
        /** 10: to look at only. */
        isAdd?: string
      }
      /** A picture was deleted; these are left. */
      events: { deleted: Photo[] }
    }
  }
}

export {}

declare module '@/stack' {
  interface Pages {
    'pages/lawSchoolroom/detail': {
      args: {
        classRoomId?: string
        /** "1": only the PDF at `filePdfUrl`, under `pageTitle`. */
        formPage?: string
        filePdfUrl?: string
        pageTitle?: string
      }
    }
  }
}

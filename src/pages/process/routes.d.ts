export {}

declare module '@/stack' {
  interface Pages {
    /** `tab` is the number of the folder to begin with. */
    'pages/process/index': { args: { tab?: string } }
  }
}

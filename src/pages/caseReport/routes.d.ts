/**
 * Registers the report's detail page in `Pages`, with both arguments optional.
 */
export {}

declare module '@/stack' {
  interface Pages {
    'pages/caseReport/detail': { args: { id?: string; navTitle?: string } }
  }
}

/// <reference types="vite/client" />

declare module 'virtual:answerShapes' {
  const shapes: import('@/api/normalizeAnswer').AnswerShapes
  export default shapes
}

declare module 'pdfjs-dist/legacy/build/pdf.worker.min.mjs'
declare module 'pdfjs-dist/legacy/build/pdf.min.mjs' {
  export * from 'pdfjs-dist'
}

interface ImportMetaEnv {
  readonly [key: `API_${string}` | `APP_${string}`]: string
}

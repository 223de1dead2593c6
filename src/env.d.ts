/// <reference types="vite/client" />

declare module 'virtual:answerShapes' {
  const shapes: import('@/api/inOrder').AnswerShapes
  export default shapes
}

declare module 'pdfjs-dist/build/pdf.worker.min.mjs'

interface ImportMetaEnv {
  readonly [key: `API_${string}` | `APP_${string}`]: string
}

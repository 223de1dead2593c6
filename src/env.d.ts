/// <reference types="vite/client" />

declare module 'pdfjs-dist/build/pdf.worker.min.mjs'

interface ImportMetaEnv {
  readonly [key: `API_${string}` | `APP_${string}`]: string
}

/// <reference types="vite/client" />

interface ImportMetaEnv {
  readonly [key: `API_${string}` | `APP_${string}`]: string
}

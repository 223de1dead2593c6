import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import * as vant from 'vant'

const file = 'src/components.d.ts'

/** Widgets are registered as used; this tells the type checker and editors which there are. */
export function describeComponents() {
  const own = (readdirSync('src/components', { recursive: true }) as string[])
    .filter((path) => path.endsWith('.vue') && !path.endsWith('/index.vue'))
    .map((path) => path.replaceAll('\\', '/'))
    .map((path) => [path.split('/').at(-1)!.slice(0, -4), `typeof import('./components/${path}')['default']`])
  const foreign = Object.keys(vant)
    .filter(
      (name) =>
        /^[A-Z][a-z]/.test(name) &&
        typeof (vant as never)[name] === 'object' &&
        'name' in vant[name as never],
    )
    .map((name) => [`Van${name}`, `(typeof import('vant'))['${name}']`])
  const lines = [...own, ...foreign].sort().map(([name, type]) => `    ${name}: ${type}`)
  const text = `export {}

declare module 'vue' {
  export interface GlobalComponents {
${lines.join('\n')}
  }
}
`
  if (!existsSync(file) || readFileSync(file, 'utf8') !== text) writeFileSync(file, text)
}

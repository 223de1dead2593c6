import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { basename } from 'node:path'
import * as vant from 'vant'

const declarationFile = 'src/components.d.ts'

interface Widget {
  name: string
  type: string
}

function ownWidgets(): Widget[] {
  const paths = readdirSync('src/components', { recursive: true, encoding: 'utf8' })
  // Templates use a widget by the name of its file. One whose file is called "index" is always imported.
  return paths
    .map((path) => path.replaceAll('\\', '/'))
    .filter((path) => path.endsWith('.vue') && !path.endsWith('/index.vue'))
    .map((path) => ({
      name: basename(path, '.vue'),
      type: `typeof import('./components/${path}')['default']`,
    }))
}

function vantWidgets(): Widget[] {
  const exported = vant as unknown as Record<string, unknown>
  // Besides widgets, the library exports functions and plain values.
  const isWidget = (name: string) => {
    const value = exported[name]
    return /^[A-Z][a-z]/.test(name) && typeof value === 'object' && value !== null && 'name' in value
  }
  return Object.keys(exported)
    .filter(isWidget)
    .map((name) => ({ name: `Van${name}`, type: `(typeof import('vant'))['${name}']` }))
}

/**
 * Writes a file that tells the type checker and editors which widgets there are. Templates use widgets without an
 * import, because the build registers them.
 */
export function describeComponents() {
  const widgets = [...ownWidgets(), ...vantWidgets()]
  const lines = widgets.map(({ name, type }) => `    ${name}: ${type}`).sort()
  const text = `export {}

declare module 'vue' {
  export interface GlobalComponents {
${lines.join('\n')}
  }
}
`
  // An unchanged file keeps its date, so that nothing is checked or built anew.
  if (!existsSync(declarationFile) || readFileSync(declarationFile, 'utf8') !== text)
    writeFileSync(declarationFile, text)
}

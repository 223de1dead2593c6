import { execFileSync } from 'node:child_process'
import { readdirSync } from 'node:fs'
import type { Plugin } from 'vite'

const NAME = 'virtual:answerShapes'
/** By the rules of Vite, a module that isn't a file has this sign before its name inside the build. */
const RESOLVED_NAME = '\0' + NAME

/**
 * Gives the app a module that says which fields the types in `src/api` promise in each answer. The types are read by
 * code of the local back end, in a process of its own.
 */
export function answerShapes(): Plugin {
  return {
    name: 'answer-shapes',
    resolveId: (id) => (id === NAME ? RESOLVED_NAME : undefined),
    load(id) {
      if (id !== RESOLVED_NAME) return
      // While the app is served for development, a change of a type makes the module anew.
      for (const file of readdirSync('src/api', { recursive: true, encoding: 'utf8' })) {
        if (file.endsWith('.ts')) this.addWatchFile(`${process.cwd()}/src/api/${file}`)
      }
      const shapes = execFileSync(process.execPath, ['--import', 'tsx', 'scripts/printAnswerShapes.ts'], {
        encoding: 'utf8',
        maxBuffer: 1e8,
      })
      // Browsers read JSON faster than the same record as code.
      return `export default JSON.parse(${JSON.stringify(shapes)})`
    },
  }
}

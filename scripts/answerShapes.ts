import { execFileSync } from 'node:child_process'
import { readdirSync } from 'node:fs'
import type { Plugin } from 'vite'

const NAME = 'virtual:answerShapes'

/** Gives the app what the types in `src/api` promise of each answer, as the local back end reads them. */
export function answerShapes(): Plugin {
  return {
    name: 'answer-shapes',
    resolveId: (id) => (id === NAME ? '\0' + NAME : undefined),
    load(id) {
      if (id !== '\0' + NAME) return
      for (const file of readdirSync('src/api', { recursive: true, encoding: 'utf8' }))
        if (file.endsWith('.ts')) this.addWatchFile(`${process.cwd()}/src/api/${file}`)
      const shapes = execFileSync(process.execPath, ['--import', 'tsx', 'scripts/printAnswerShapes.ts'], {
        encoding: 'utf8',
        maxBuffer: 1e8,
      })
      // Browsers read JSON faster than the same record as code.
      return `export default JSON.parse(${JSON.stringify(shapes)})`
    },
  }
}

/**
 * Checks the types of the whole project in one run. With all screens this needs more memory than Node allows by itself.
 */
import { spawnSync } from 'node:child_process'
import { mkdirSync, writeFileSync } from 'node:fs'
import { describeComponents } from './components'

const config = '.cache/types/tsconfig.json'
mkdirSync('.cache/types', { recursive: true })
// Templates use widgets without an import. This writes the file from which the checker knows their types.
describeComponents()
writeFileSync(
  config,
  JSON.stringify({
    extends: '../../tsconfig.json',
    compilerOptions: {
      incremental: true,
      tsBuildInfoFile: './info.json',
      paths: { '@/*': ['../../src/*'] },
    },
    include: ['src', 'backend', 'tests', 'scripts', '*.ts'].map((path) => '../../' + path),
  }),
)
const { status } = spawnSync(
  process.execPath,
  ['--max-old-space-size=6000', 'node_modules/vue-tsc/bin/vue-tsc.js', '-p', config, '--pretty', 'false'],
  { stdio: 'inherit' },
)
process.exit(status ?? 1)

/**
 * Checks the types of the whole tree. All screens in one run would outgrow Node's memory one day, so
 * `src/pages` is checked in groups side by side, each with all that lies below the pages.
 */
import { spawn } from 'node:child_process'
import { mkdirSync, readdirSync, writeFileSync } from 'node:fs'
import { describeComponents } from './components'

const GROUPS = 3
const folder = '.cache/types'
mkdirSync(folder, { recursive: true })
describeComponents()

const size = (area: string) => readdirSync(`src/pages/${area}`, { recursive: true }).length
const areas = readdirSync('src/pages').sort((a, b) => size(b) - size(a))
const groups = Array.from({ length: GROUPS }, () => [] as string[])
for (const area of areas) {
  groups
    .sort((a, b) => a.reduce((n, one) => n + size(one), 0) - b.reduce((n, one) => n + size(one), 0))[0]
    .push(area)
}

function check(name: string, include: string[], exclude: string[] = []) {
  const config = `${folder}/${name}.json`
  writeFileSync(
    config,
    JSON.stringify({
      extends: '../../tsconfig.json',
      compilerOptions: {
        incremental: true,
        tsBuildInfoFile: `./${name}.info`,
        paths: { '@/*': ['../../src/*'] },
      },
      // Every group sees what all screens take and answer.
      include: ['src/*.d.ts', 'src/**/routes.d.ts', ...include].map((path) => '../../' + path),
      exclude: exclude.map((path) => '../../' + path),
    }),
  )
  const started = spawn(
    process.execPath,
    ['node_modules/vue-tsc/bin/vue-tsc.js', '-p', config, '--pretty', 'false'],
    { stdio: 'inherit' },
  )
  return new Promise<boolean>((done) => started.on('exit', (code) => done(code === 0)))
}

const results = await Promise.all([
  check('rest', ['src', 'backend', 'tests', 'scripts', '*.ts'], ['src/pages/**/*.vue', 'src/screens.ts']),
  ...groups
    .filter((group) => group.length)
    .map((group, i) =>
      check(
        `pages${i}`,
        group.map((area) => `src/pages/${area}`),
      ),
    ),
])
process.exit(results.every(Boolean) ? 0 : 1)

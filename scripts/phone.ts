/** Builds the app and copies it, with its version, into the Android and the iOS project. */
import { execSync } from 'node:child_process'
import { readFileSync, writeFileSync } from 'node:fs'
import { loadEnv } from 'vite'

const { version } = JSON.parse(readFileSync('package.json', 'utf8')) as { version: string }
const build = version.split('.').reduce((sum, part) => sum * 100 + Number(part), 0)

function set(file: string, values: [name: RegExp, value: string | number][]) {
  const before = readFileSync(file, 'utf8')
  writeFileSync(
    file,
    values.reduce((text, [name, value]) => text.replace(name, `$1${value}`), before),
  )
}

set('android/app/build.gradle', [
  [/(versionCode )\d+/, build],
  [/(versionName )".*"/, `"${version}"`],
])
set('ios/App/App.xcodeproj/project.pbxproj', [
  [/(CURRENT_PROJECT_VERSION = )\d+/g, build],
  [/(MARKETING_VERSION = )[\d.]+/g, version],
])

for (const command of ['npx vite build --logLevel warn', 'npx cap sync'])
  execSync(command, { stdio: 'inherit', env: { ...process.env, FOR_PHONE: '1' } })

if (!loadEnv('production', '.', 'API_').API_HOST)
  console.warn(
    '\nThis build finds no back end: name its host as API_HOST in .env.local, then run this again.',
  )

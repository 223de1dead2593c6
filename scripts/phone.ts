/** Builds the app and copies it, with its version and its id, into the Android and the iOS project. */
import { execSync } from 'node:child_process'
import { readFileSync, writeFileSync } from 'node:fs'
import { loadEnv } from 'vite'
import config from '../capacitor.config'

if (Number(process.versions.node.split('.')[0]) < 22) {
  console.error('The command line of the phone projects needs Node 22 or later; all else runs on this one.')
  process.exit(1)
}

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
  [/(applicationId )".*"/, `"${config.appId}"`],
  [/(versionCode )\d+/, build],
  [/(versionName )".*"/, `"${version}"`],
])
set('ios/App/App.xcodeproj/project.pbxproj', [
  [/(PRODUCT_BUNDLE_IDENTIFIER = )[^;]+/g, config.appId],
  [/(CURRENT_PROJECT_VERSION = )\d+/g, build],
  [/(MARKETING_VERSION = )[\d.]+/g, version],
])

const env = { ...process.env, FOR_PHONE: '1' }
for (const command of ['npx vite build --logLevel warn', 'npx --yes --package @capacitor/cli@8 -- cap sync'])
  execSync(command, { stdio: 'inherit', env })

if (!loadEnv('production', '.', 'API_').API_HOST)
  console.warn(
    '\nThis build finds no back end: name its host as API_HOST in .env.local, then run this again.',
  )

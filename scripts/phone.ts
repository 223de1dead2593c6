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
const [major, minor, patch] = version.split('.').map(Number)
/** Phones compare versions by one number: 10203 for "1.2.3". */
const buildNumber = major * 10_000 + minor * 100 + patch

interface Setting {
  /** Matches a setting with its old value. The setting's name stands in the first group, and is kept. */
  pattern: RegExp
  value: string | number
}

function writeSettings(file: string, settings: Setting[]) {
  let text = readFileSync(file, 'utf8')
  for (const { pattern, value } of settings) text = text.replace(pattern, (_, name: string) => name + value)
  writeFileSync(file, text)
}

writeSettings('android/app/build.gradle', [
  { pattern: /(applicationId )".*"/, value: `"${config.appId}"` },
  { pattern: /(versionCode )\d+/, value: buildNumber },
  { pattern: /(versionName )".*"/, value: `"${version}"` },
])
writeSettings('ios/App/App.xcodeproj/project.pbxproj', [
  { pattern: /(PRODUCT_BUNDLE_IDENTIFIER = )[^;]+/g, value: config.appId! },
  { pattern: /(CURRENT_PROJECT_VERSION = )\d+/g, value: buildNumber },
  { pattern: /(MARKETING_VERSION = )[\d.]+/g, value: version },
])

const env = { ...process.env, FOR_PHONE: '1' }
execSync('npx vite build --logLevel warn', { stdio: 'inherit', env })
execSync('npx --yes --package @capacitor/cli@8 -- cap sync', { stdio: 'inherit', env })

if (!loadEnv('production', '.', 'API_').API_HOST)
  console.warn(
    '\nThis build finds no back end: name its host as API_HOST in .env.local, then run this again.',
  )

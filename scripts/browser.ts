import { execFileSync, spawnSync } from 'node:child_process'
import type { LaunchOptions } from '@playwright/test'

/** Debian's Chromium without its windows: the same engine, in which the journeys take half the time. */
const HEADLESS_SHELL = 'chromium-headless-shell'
const programs = [
  HEADLESS_SHELL,
  'chromium',
  'google-chrome',
  'google-chrome-stable',
  'chromium-browser',
  'microsoft-edge',
]

function browserPath() {
  for (const program of programs) {
    const path = spawnSync('which', [program], { encoding: 'utf8' }).stdout.trim()
    if (path) return path
  }
}

/**
 * How Playwright starts the browser that is installed on this machine. This only looks for one: it also runs when a
 * configuration is merely read, and then nothing may be installed.
 */
export function ownBrowser(): LaunchOptions {
  if (process.env.CHROME) return { executablePath: process.env.CHROME }
  if (process.platform === 'win32') return { channel: 'msedge' }
  if (process.platform === 'darwin') return { channel: 'chrome' }
  return { executablePath: browserPath() }
}

/**
 * Has to run before the first launch of a browser; before the journeys, Playwright runs it as its `globalSetup`. On a
 * Linux without a browser it installs Debian's Chromium if it may, or else ends the process with advice.
 */
export default function installBrowserIfMissing() {
  const { channel, executablePath } = ownBrowser()
  if (channel || executablePath) return
  const mayInstall = process.getuid?.() === 0 && spawnSync('which', ['apt-get']).status === 0
  if (mayInstall) {
    execFileSync('apt-get', ['update', '-qq'], { stdio: 'inherit' })
    const hasHeadlessShell = spawnSync('apt-cache', ['show', HEADLESS_SHELL]).status === 0
    const browser = hasHeadlessShell ? HEADLESS_SHELL : 'chromium'
    console.log(`Installing ${browser} …`)
    execFileSync('apt-get', ['install', '-y', '-qq', browser, 'fonts-noto-cjk'], {
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    })
  }
  if (browserPath()) return
  console.error(
    'No Chromium, Chrome or Edge here: install one (Debian: apt-get install chromium), or name it in CHROME.',
  )
  process.exit(1)
}

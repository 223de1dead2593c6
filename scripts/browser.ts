import { execFileSync, spawnSync } from 'node:child_process'
import type { LaunchOptions } from '@playwright/test'

const names = ['chromium', 'google-chrome', 'google-chrome-stable', 'chromium-browser', 'microsoft-edge']

function find() {
  for (const name of names) {
    const found = spawnSync('which', [name], { encoding: 'utf8' }).stdout.trim()
    if (found) return found
  }
}

/** The machine's own Chromium; where a Linux has none, Debian's is installed if that is allowed. */
export function ownBrowser(): LaunchOptions {
  if (process.env.CHROME) return { executablePath: process.env.CHROME }
  if (process.platform === 'win32') return { channel: 'msedge' }
  if (process.platform === 'darwin') return { channel: 'chrome' }
  const found = find()
  if (found) return { executablePath: found }
  const mayInstall = process.getuid?.() === 0 && spawnSync('which', ['apt-get']).status === 0
  if (mayInstall) {
    console.log("Installing Debian's chromium …")
    execFileSync('apt-get', ['update', '-qq'], { stdio: 'inherit' })
    execFileSync('apt-get', ['install', '-y', '-qq', 'chromium', 'fonts-noto-cjk'], {
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    })
    const installed = find()
    if (installed) return { executablePath: installed }
  }
  console.error(
    'No Chromium, Chrome or Edge here: install one (Debian: apt-get install chromium), or name it in CHROME.',
  )
  process.exit(1)
}

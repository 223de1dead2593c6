import { execFileSync, spawnSync } from 'node:child_process'
import type { LaunchOptions } from '@playwright/test'

const programs = ['chromium', 'google-chrome', 'google-chrome-stable', 'chromium-browser', 'microsoft-edge']

function browserPath() {
  for (const program of programs) {
    const path = spawnSync('which', [program], { encoding: 'utf8' }).stdout.trim()
    if (path) return path
  }
}

/** How to start the machine's own browser. This only looks for it: reading a configuration installs nothing. */
export function ownBrowser(): LaunchOptions {
  if (process.env.CHROME) return { executablePath: process.env.CHROME }
  if (process.platform === 'win32') return { channel: 'msedge' }
  if (process.platform === 'darwin') return { channel: 'chrome' }
  return { executablePath: browserPath() }
}

/** To be called before the first launch: a Linux without a browser gets Debian's, if that is allowed. */
export default function provideBrowser() {
  const { channel, executablePath } = ownBrowser()
  if (channel || executablePath) return
  const mayInstall = process.getuid?.() === 0 && spawnSync('which', ['apt-get']).status === 0
  if (mayInstall) {
    console.log("Installing Debian's chromium …")
    execFileSync('apt-get', ['update', '-qq'], { stdio: 'inherit' })
    execFileSync('apt-get', ['install', '-y', '-qq', 'chromium', 'fonts-noto-cjk'], {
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

import { defineConfig } from '@playwright/test'
import { ownBrowser } from './scripts/browser'

export default defineConfig({
  testDir: 'tests',
  // Installs a browser where there is none. The workers read this configuration again afterwards, and `ownBrowser()`
  // then finds the browser.
  globalSetup: './scripts/browser.ts',
  outputDir: '.cache/test-results',
  // A test plays a whole job of an officer, perhaps on a busy machine.
  timeout: 60_000,
  expect: { timeout: 8_000 },
  fullyParallel: true,
  workers: 6,
  retries: process.env.CI ? 1 : 0,
  reporter: [['list']],
  use: {
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    contextOptions: { reducedMotion: 'reduce' },
    permissions: ['clipboard-read', 'clipboard-write'],
    screenshot: 'only-on-failure',
    launchOptions: {
      ...ownBrowser(),
      args: [
        '--use-fake-device-for-media-stream',
        '--use-fake-ui-for-media-stream',
        '--disable-background-networking',
      ],
    },
  },
})

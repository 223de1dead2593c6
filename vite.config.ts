import { VantResolver } from '@vant/auto-import-resolver'
import vue from '@vitejs/plugin-vue'
import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vitest/config'
import { answerShapes } from './scripts/answerShapes.ts'
import { compressed } from './scripts/compressed.ts'
import { oldViews } from './scripts/oldViews.ts'
import { pdfFiles } from './scripts/pdfFiles.ts'
import { plainIcons } from './scripts/plainIcons.ts'
import { startScripts } from './scripts/startScripts.ts'

const src = fileURLToPath(new URL('./src', import.meta.url))

// The app reads its version like its other settings.
process.env.APP_VERSION = (JSON.parse(readFileSync('package.json', 'utf8')) as { version: string }).version

export default defineConfig({
  base: './',
  envPrefix: ['APP_', 'API_'],
  resolve: { alias: { '@': src } },
  plugins: [
    vue({ template: { compilerOptions: { nodeTransforms: [plainIcons] } } }),
    answerShapes(),
    pdfFiles(),
    oldViews(),
    startScripts(),
    // On a phone no server sends the files, so that compressed copies would be of no use.
    process.env.FOR_PHONE ? undefined : compressed(),
    // Registers Vant's widgets and our own wherever a template uses them. Functions are always imported.
    components({
      dirs: [`${src}/components`],
      directoryAsNamespace: false,
      extensions: ['vue'],
      resolvers: [VantResolver()],
      dts: false,
    }),
  ],
  build: {
    // This file lists the libraries that the app contains, and the terms under which it may use them.
    license: { fileName: 'licenses.md' },
    chunkSizeWarningLimit: 1500,
    rolldownOptions: {
      // Without this each build would warn that `answerShapes`, which reads the types, takes long.
      checks: { pluginTimings: false },
      output: {
        // An iPhone, and many a server, knows no type for ".mjs", and then runs no such script.
        assetFileNames: ({ names: [name = ''] }) =>
          `assets/[name]-[hash]${name.endsWith('.mjs') ? '.js' : '[extname]'}`,
        codeSplitting: {
          groups: [
            // All that the first screen needs comes in one file, because thirty small ones would take longer to load.
            {
              name: 'start',
              test: /\/src\/(start\.ts|App\.vue)/,
            },
            // What many screens share comes in one file as well.
            {
              name: 'shared',
              test: /vant\/es|\/src\/(api|rules|utils|services|platform|stack|components)\//,
              minShareCount: 12,
            },
          ],
        },
      },
    },
  },
  test: {
    // Starting the whole back end takes long while the machine does other things.
    hookTimeout: 60_000,
    testTimeout: 60_000,
    include: ['src/**/*.test.ts', 'backend/**/*.test.ts', 'scripts/**/*.test.ts'],
    // Newer versions of Node have a `localStorage` of their own, which would hide the test page's.
    execArgv: process.allowedNodeEnvironmentFlags.has('--localstorage-file')
      ? ['--no-experimental-webstorage']
      : [],
  },
})

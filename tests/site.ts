import { build, preview } from 'vite'

/**
 * Builds and serves a folder of test pages. Their requests go to `backend`, if there is one. Its
 * `/stand-in` takes the place of outside services, such as the map.
 */
export async function serveSite(
  folder: 'platform' | 'gallery' | 'form' | 'photos' | 'empty',
  backend?: string,
) {
  const site = {
    root: `tests/${folder}`,
    envDir: process.cwd(),
    publicDir: `${process.cwd()}/public`,
    configFile: 'vite.config.ts',
    logLevel: 'error',
  } as const
  const outDir = `../../.cache/${folder}`
  await build({ ...site, build: { outDir, emptyOutDir: true } })
  const proxy = backend ? { '/api': backend, '/stand-in': backend } : undefined
  const server = await preview({ ...site, build: { outDir }, preview: { port: 0, proxy } })
  return { url: server.resolvedUrls!.local[0], close: () => server.close() }
}

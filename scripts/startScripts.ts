import type { Plugin } from 'vite'

/** Newer browsers then compile it whole while it arrives, instead of function by function while it runs. */
const HINT = '//# allFunctionsCalledOnLoad\n'

/** Nearly all of what the page itself loads runs before the first screen is there. */
export function startScripts(): Plugin {
  return {
    name: 'start-scripts',
    // Test pages have a root of their own, and stay as plain as they are.
    apply: ({ root }) => !root,
    generateBundle: {
      // The hint counts at the very beginning only.
      order: 'post',
      handler(_, bundle) {
        const chunks = Object.values(bundle).flatMap((file) => (file.type === 'chunk' ? [file] : []))
        const first = chunks.flatMap((chunk) => (chunk.isEntry ? [chunk.fileName, ...chunk.imports] : []))
        for (const chunk of chunks) if (first.includes(chunk.fileName)) chunk.code = HINT + chunk.code
      },
    },
  }
}

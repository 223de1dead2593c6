import type { Plugin } from 'vite'

/**
 * With this first line newer browsers compile a whole script while it arrives, and not each function when it is called.
 */
const HINT = '//# allFunctionsCalledOnLoad\n'

/**
 * Puts the hint into the scripts that the app loads at its start, because nearly all of their functions run before the
 * first screen is there.
 */
export function startScripts(): Plugin {
  return {
    name: 'start-scripts',
    // Only the app itself is built without a `root`. Test pages have one, and need no hint.
    apply: ({ root }) => !root,
    generateBundle: {
      // The hint has to be the very first line. So it is added after all other plugins have run.
      order: 'post',
      handler(_, bundle) {
        const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
        const entries = chunks.filter((chunk) => chunk.isEntry)
        const startFiles = entries.flatMap((entry) => [entry.fileName, ...entry.imports])
        for (const chunk of chunks) {
          if (startFiles.includes(chunk.fileName)) chunk.code = HINT + chunk.code
        }
      },
    },
  }
}

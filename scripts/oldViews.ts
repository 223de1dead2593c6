import { readFileSync } from 'node:fs'
import type { Declaration, Plugin as StylePlugin, Rule } from 'postcss'
import type { Plugin } from 'vite'

/** What Chromium 84 brought along with distances between the parts of a flexible row. */
const start = `
if (!document.getAnimations) document.documentElement.className = 'old-view'
if (!Promise.try) {
  window.oldView = true
  document.write('<script src="./old-views.js"></' + 'script>')
}`

const siblings = (one: Declaration) =>
  Object.fromEntries(
    one.parent!.nodes.flatMap((node) => (node.type === 'decl' ? [[node.prop, node.value]] : [])),
  )

/** Distances by margins, and heights without regard to the browser's own bars. */
const styles: StylePlugin = {
  postcssPlugin: 'old-views',
  Declaration(one) {
    if (/\ddvh/.test(one.value) && one.prev()?.toString() !== one.toString().replaceAll('dvh', 'vh'))
      one.cloneBefore({ value: one.value.replaceAll('dvh', 'vh') })
    const { parent } = one
    if (one.prop !== 'gap' || parent?.type !== 'rule' || 'oldViews' in parent) return
    const { display = '', 'flex-direction': direction, 'flex-wrap': wrap } = siblings(one)
    if (!display.endsWith('flex')) return
    Object.assign(parent, { oldViews: true })
    const [row, column = row] = one.value.split(' ')
    const [prop, value] = wrap
      ? ['margin', `0 ${column} ${row} 0`]
      : direction === 'column'
        ? ['margin-top', row]
        : ['margin-left', column]
    const parts = wrap ? '> *' : '> * + *'
    const selectors = (parent as Rule).selectors.map((name) => `.old-view ${name} ${parts}`)
    ;(parent as Rule).cloneAfter({ selectors, nodes: [] }).append({ prop, value, source: one.source })
  },
}

/**
 * Officers carry phones whose web view was never updated: Chromium 80 is the oldest that works. Newer
 * ones don't load what those lack.
 */
export function oldViews(): Plugin {
  return {
    name: 'old-views',
    config: () => ({
      build: { target: ['chrome80', 'safari14'] },
      css: { postcss: { plugins: [styles] } },
    }),
    transformIndexHtml: () => [{ tag: 'script', children: start, injectTo: 'head' }],
    generateBundle() {
      const parts = ['node_modules/core-js-bundle/minified.js', 'scripts/oldDom.js']
      const source = parts.map((file) => readFileSync(file, 'utf8')).join('\n')
      this.emitFile({ type: 'asset', fileName: 'old-views.js', source })
    },
  }
}

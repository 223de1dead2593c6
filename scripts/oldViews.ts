import { readFileSync } from 'node:fs'
import type { Declaration, Plugin as StylePlugin, Rule } from 'postcss'
import type { Plugin } from 'vite'

/**
 * Runs before everything else in the page. Web views before Chromium 84 get the class "old-view" for their styles: they
 * know neither `gap` in a flexible row nor `getAnimations`, by which they are recognised. Web views without
 * `Promise.try` load a script that adds the functions which they lack. The script can't add them to a worker. So
 * `lacksNewFunctions` tells the PDF viewer to work without one.
 */
const startScript = `
if (!document.getAnimations) document.documentElement.className = 'old-view'
if (!Promise.try) {
  window.lacksNewFunctions = true
  document.write('<script src="./old-views.js"></' + 'script>')
}`

function valueBeside(declaration: Declaration, prop: string) {
  let value: string | undefined
  // The last declaration of a property counts.
  for (const node of declaration.parent!.nodes) {
    if (node.type === 'decl' && node.prop === prop) value = node.value
  }
  return value
}

/**
 * Old web views don't know `dvh`. The style sheet is walked through again after each change, so the plain height may be
 * there already.
 */
function addPlainHeight(declaration: Declaration) {
  if (!/\ddvh/.test(declaration.value)) return
  const isAdded = declaration.prev()?.toString() === declaration.toString().replaceAll('dvh', 'vh')
  if (!isAdded) declaration.cloneBefore({ value: declaration.value.replaceAll('dvh', 'vh') })
}

/** The margin that takes the place of a `gap`, and the parts of the row or column that get it. */
function marginForGap(gap: Declaration) {
  const [row, column = row] = gap.value.split(' ')
  if (valueBeside(gap, 'flex-wrap')) return { parts: '> *', prop: 'margin', value: `0 ${column} ${row} 0` }
  if (valueBeside(gap, 'flex-direction') === 'column')
    return { parts: '> * + *', prop: 'margin-top', value: row }
  return { parts: '> * + *', prop: 'margin-left', value: column }
}

/** Rules whose `gap` has its margins already: the style sheet is walked through again after each change. */
const rulesWithMargins = new WeakSet<Rule>()

function addMarginsForGap(declaration: Declaration) {
  const { parent } = declaration
  if (declaration.prop !== 'gap' || parent?.type !== 'rule') return
  const rule = parent as Rule
  const isFlexible = valueBeside(declaration, 'display')?.endsWith('flex')
  if (!isFlexible || rulesWithMargins.has(rule)) return
  rulesWithMargins.add(rule)
  const { parts, prop, value } = marginForGap(declaration)
  const selectors = rule.selectors.map((selector) => `.old-view ${selector} ${parts}`)
  rule.cloneAfter({ selectors, nodes: [] }).append({ prop, value, source: declaration.source })
}

const styles: StylePlugin = {
  postcssPlugin: 'old-views',
  Declaration(declaration) {
    addPlainHeight(declaration)
    addMarginsForGap(declaration)
  },
}

/**
 * Makes the app run in old web views, because officers carry phones that were never updated. Chromium 80 is the oldest
 * that works.
 */
export function oldViews(): Plugin {
  return {
    name: 'old-views',
    config: () => ({
      build: { target: ['chrome80', 'safari14'] },
      css: { postcss: { plugins: [styles] } },
    }),
    transformIndexHtml: () => [{ tag: 'script', children: startScript, injectTo: 'head' }],
    generateBundle() {
      const files = ['node_modules/core-js-bundle/minified.js', 'scripts/oldDom.js']
      const source = files.map((file) => readFileSync(file, 'utf8')).join('\n')
      this.emitFile({ type: 'asset', fileName: 'old-views.js', source })
    },
  }
}

import { existsSync } from 'node:fs'
import { pageTable } from '@/stack/pageTable'

/** Prints how many screens of the page table exist; with `--missing` also which don't. */
const routes = Object.keys(pageTable)
const missing = routes.filter((route) => !existsSync(`src/${route}.vue`))
console.log(`${routes.length - missing.length} of ${routes.length} routes have a screen`)
const areas = new Map<string, string[]>()
for (const route of missing) {
  const area = route.split('/').slice(0, 2).join('/')
  areas.set(area, [...(areas.get(area) ?? []), route])
}
for (const [area, without] of areas) {
  console.log(`  ${area}: ${without.length} without`)
  if (process.argv.includes('--missing')) without.forEach((route) => console.log(`    ${route}`))
}

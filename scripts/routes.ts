import { pageTable } from '@/stack/pageTable'

/** Lists the routes, or those of one area: `npm run routes -- pages/law`. */
const [, , area = ''] = process.argv
const routes = Object.keys(pageTable).filter((route) => route.startsWith(area))
// All lines are written at once: `npm run routes | head` closes the pipe after the first ones, and a later write would
// fail.
console.log(routes.join('\n'))

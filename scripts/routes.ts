import { pageTable } from '@/stack/pageTable'

/** Lists the routes, or those of one area: `npm run routes -- pages/law`. */
const [, , area = ''] = process.argv
const routes = Object.keys(pageTable).filter((route) => route.startsWith(area))
// At once: whoever reads only the first lines closes the pipe.
console.log(routes.join('\n'))

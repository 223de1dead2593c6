import { pageTable } from '@/stack/pageTable'

/** Lists the routes, or those of one area: `npm run routes -- pages/law`. */
const [, , area = ''] = process.argv
for (const route of Object.keys(pageTable)) if (route.startsWith(area)) console.log(route)

import { statisticsApi } from '@/api/workbench'
import { answer, num } from '../server/answer'
import { collection } from '../server/collection'
import { YEAR, pick, times } from '../sample/tools'
import { countCheckObjects, liesIn, regions } from './regions'

/** A shop or farm that is inspected. */
export interface CheckObject {
  id: string
  name: string
  region: string
  unitId: string
}

const towns = regions.filter((one) => one.type === '4')
const trades = ['农资经营部', '种子门市部', '蔬菜种植合作社', '畜禽养殖场', '农药经营部']

export const checkObjects = collection<CheckObject>('checkObjects', () =>
  times(64, (i) => {
    const town = pick(towns, i * 3)
    return {
      id: String(i + 1),
      name: `${town.name}${pick(['丰收', '利民', '满仓', '田友', '助农', '春晖'], i)}${pick(trades, i)}`,
      region: town.id,
      unitId: pick(['101', '102', '103'], i),
    }
  }),
)
countCheckObjects((region) => checkObjects.filter((one) => liesIn(one.region, region)).length)

/** A case of either procedure. */
export interface LawCase {
  id: string
  name: string
  procedure: 'simple' | 'general'
  unitId: string
  year: number
}

export const cases = collection<LawCase>('cases', () =>
  times(38, (i) => ({
    id: String(i + 1),
    name: `${pick(trades, i)}涉嫌经营${pick(['标签不符种子', '过期农药', '未备案肥料'], i)}案`,
    procedure: i % 3 ? 'simple' : 'general',
    unitId: pick(['101', '101', '102'], i),
    year: YEAR - (i % 7 === 6 ? 1 : 0),
  })),
)

answer(statisticsApi.oldVersionCaseCount, ({ params, user }) => {
  const own = cases.filter((one) => one.unitId === user.unitId && one.year === num(params.year))
  return {
    supervisesCount: checkObjects.filter((one) => one.unitId === user.unitId).length,
    gpOnsitePunishTotal: own.filter((one) => one.procedure === 'simple').length,
    gpTotal: own.filter((one) => one.procedure === 'general').length,
  }
})

import { statisticsApi } from '@/api/workbench'
import { answer, num } from '../server/answer'
import { collection } from '../server/collection'
import { YEAR, pick, times } from '../sample/tools'
import { supervised } from './checkObjects'

const trades = ['农资经营部', '种子门市部', '蔬菜种植合作社', '畜禽养殖场', '农药经营部']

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
    supervisesCount: supervised(user).length,
    gpOnsitePunishTotal: own.filter((one) => one.procedure === 'simple').length,
    gpTotal: own.filter((one) => one.procedure === 'general').length,
  }
})

import { unlawfulActApi } from '@/api/unlawfulAct'
import { acts, type SampleAct } from '../sample/laws'
import { answer, num, page, refuse, suggestions } from '../server/answer'
import { collection } from '../server/collection'
import { popularSearches, addUsualSearches } from '../server/history'
import { customActs } from './customActs'
import { lawTypes } from './lawType'

const PAGE = 10

addUsualSearches('lawEhavior', ['许可证', '假种子', '台账', '标签', '禁渔期'])

const found = (id: string) => acts.find((act) => act.id === id) ?? refuse('违法行为不存在')

export function searchActs(key = '', lawTypeCode = '', classifyId = '') {
  return acts.filter(
    (act) =>
      act.name.includes(key.trim()) &&
      (!lawTypeCode || act.type === lawTypeCode) &&
      (!classifyId || act.classifyId === classifyId),
  )
}

const shown = (act: SampleAct) => ({
  lawEhaviorId: act.id,
  lawEhaviorName: act.name,
  shortName: lawTypes.find((type) => type.code === act.type)?.shortName ?? '',
})

answer(unlawfulActApi.searchHot, ({ params }) =>
  popularSearches(params.moduleCode, num(params.size, 5), (label) =>
    params.lawTypeCode || params.classifyId
      ? searchActs(label, params.lawTypeCode, params.classifyId).length > 0
      : true,
  ),
)
answer(unlawfulActApi.link, ({ params }) =>
  suggestions(searchActs(params.searchKey, params.lawTypeCode, params.classifyId).map((act) => act.name)),
)
answer(unlawfulActApi.appList, ({ params }) => {
  const from = (num(params.current, 1) - 1) * PAGE
  return searchActs(params.searchKey, params.lawTypeCode)
    .slice(from, from + PAGE)
    .map(shown)
})
answer(unlawfulActApi.queryById, ({ params }) => shown(found(params.id)))
answer(unlawfulActApi.lawList, ({ params }) => found(params.lawEhaviorId).basis)
answer(unlawfulActApi.freeList, ({ params }) => found(params.lawEhaviorId).discretion)

/** Acts that an officer keeps at the top of his list; the newest stands first. */
const tops = collection<{ id: string; userId: string; lawEhaviorId: string }>('unlawfulActTops', () => [])

function listed(userId: string, name: string, lawTypeCode: string) {
  const own = tops.filter((one) => one.userId === userId).map((one) => one.lawEhaviorId)
  const fits = searchActs(name, lawTypeCode)
  const first = own.reverse().flatMap((id) => fits.filter((act) => act.id === id))
  const written = customActs
    .where('userId', userId)
    .filter((act) => act.lawTypeCode === lawTypeCode && act.name.includes(name.trim()))
  const row = (act: { id: string; name: string }, top: number, custom = 0) => ({
    lawEhaviorId: act.id,
    lawEhaviorName: act.name,
    top,
    custom,
  })
  return [
    ...first.map((act) => row(act, 1)),
    ...written.reverse().map((act) => row(act, 0, 1)),
    ...fits.filter((act) => !first.includes(act)).map((act) => row(act, 0)),
  ]
}

answer(unlawfulActApi.findListByTop, ({ params, user }) =>
  page(listed(user.id, params.lawEhaviorName, params.lawTypeCode), params),
)
const own = (userId: string, lawEhaviorId: string) =>
  tops.filter((one) => one.userId === userId && one.lawEhaviorId === lawEhaviorId).map((one) => one.id)
answer(unlawfulActApi.lawEhaviorTop, ({ params, user }) => {
  found(params.lawEhaviorId)
  tops.remove(own(user.id, params.lawEhaviorId))
  tops.save({ userId: user.id, lawEhaviorId: params.lawEhaviorId })
})
answer(unlawfulActApi.lawEhaviorTopDelete, ({ params, user }) => {
  tops.remove(own(user.id, params.lawEhaviorId))
  const list = listed(user.id, params.lawEhaviorName, params.lawTypeCode)
  return list.findIndex((one) => one.lawEhaviorId === params.lawEhaviorId) + 1
})

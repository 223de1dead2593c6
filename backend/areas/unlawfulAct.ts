import { unlawfulActApi } from '@/api/unlawfulAct'
import { acts, type SampleAct } from '../sample/laws'
import { answer, num, page, refuse, suggestions } from '../server/answer'
import { collection } from '../server/collection'
import { popularSharedSearches, shareSearchesAmongOfficers } from '../server/history'
import { customActs } from './customActs'
import { lawTypes } from './lawType'

const PAGE_SIZE = 10

shareSearchesAmongOfficers('lawEhavior', { examples: ['许可证', '假种子', '台账', '标签', '禁渔期'] })

const requireAct = (id: string) => acts.find((act) => act.id === id) ?? refuse('违法行为不存在')

export function searchActs(key = '', lawTypeCode = '', classifyId = '') {
  return acts.filter(
    (act) =>
      act.name.includes(key.trim()) &&
      (!lawTypeCode || act.type === lawTypeCode) &&
      (!classifyId || act.classifyId === classifyId),
  )
}

const actRecord = (act: SampleAct) => ({
  lawEhaviorId: act.id,
  lawEhaviorName: act.name,
  shortName: lawTypes.find((type) => type.code === act.type)?.shortName ?? '',
})

answer(unlawfulActApi.searchHot, ({ params }) => {
  const { moduleCode, size, lawTypeCode, classifyId } = params
  const hasFilter = !!lawTypeCode || !!classifyId
  // With a filter, only those searches are offered that find an act.
  return popularSharedSearches(
    moduleCode,
    num(size, 5),
    (label) => !hasFilter || searchActs(label, lawTypeCode, classifyId).length > 0,
  )
})
answer(unlawfulActApi.link, ({ params }) =>
  suggestions(searchActs(params.searchKey, params.lawTypeCode, params.classifyId).map((act) => act.name)),
)
answer(unlawfulActApi.appList, ({ params }) => {
  const start = (num(params.current, 1) - 1) * PAGE_SIZE
  return searchActs(params.searchKey, params.lawTypeCode)
    .slice(start, start + PAGE_SIZE)
    .map(actRecord)
})
answer(unlawfulActApi.queryById, ({ params }) => actRecord(requireAct(params.id)))
answer(unlawfulActApi.lawList, ({ params }) => requireAct(params.lawEhaviorId).basis)
answer(unlawfulActApi.freeList, ({ params }) => requireAct(params.lawEhaviorId).discretion)

const pinnedActs = collection<{ id: string; userId: string; lawEhaviorId: string }>(
  'unlawfulActTops',
  () => [],
)

function unpin(userId: string, lawEhaviorId: string) {
  const pins = pinnedActs.filter((one) => one.userId === userId && one.lawEhaviorId === lawEhaviorId)
  pinnedActs.remove(pins.map((one) => one.id))
}

/**
 * The officer's list of acts: first those that he pinned, then those that he worded himself, then all others.
 */
function actsForOfficer(userId: string, name: string, lawTypeCode: string) {
  const matches = searchActs(name, lawTypeCode)
  const pinnedIds = pinnedActs.filter((one) => one.userId === userId).map((one) => one.lawEhaviorId)
  const pinned = pinnedIds.reverse().flatMap((id) => matches.filter((act) => act.id === id))
  const ownActs = customActs
    .where('userId', userId)
    .filter((act) => act.lawTypeCode === lawTypeCode && act.name.includes(name.trim()))
  const row = (act: { id: string; name: string }, marks: { top: 0 | 1; custom: 0 | 1 }) => ({
    lawEhaviorId: act.id,
    lawEhaviorName: act.name,
    ...marks,
  })
  return [
    ...pinned.map((act) => row(act, { top: 1, custom: 0 })),
    ...ownActs.reverse().map((act) => row(act, { top: 0, custom: 1 })),
    ...matches.filter((act) => !pinned.includes(act)).map((act) => row(act, { top: 0, custom: 0 })),
  ]
}

answer(unlawfulActApi.findListByTop, ({ params, user }) =>
  page(actsForOfficer(user.id, params.lawEhaviorName, params.lawTypeCode), params),
)
answer(unlawfulActApi.lawEhaviorTop, ({ params, user }) => {
  requireAct(params.lawEhaviorId)
  // An act that is pinned again moves to the very top.
  unpin(user.id, params.lawEhaviorId)
  pinnedActs.save({ userId: user.id, lawEhaviorId: params.lawEhaviorId })
})
/** Answers where the act now stands in the list, counted from 1. */
answer(unlawfulActApi.lawEhaviorTopDelete, ({ params, user }) => {
  unpin(user.id, params.lawEhaviorId)
  const listedActs = actsForOfficer(user.id, params.lawEhaviorName, params.lawTypeCode)
  return listedActs.findIndex((one) => one.lawEhaviorId === params.lawEhaviorId) + 1
})

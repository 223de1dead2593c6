/*
 * Keeps which user has marked which record, with at most one entry for a user, type and record.
 * Saving looks for such an entry first, and deleting goes by the entry's id, not the record's.
 */
import { collectApi, ALREADY_SAVED, type CollectInfo } from '@/api/collect'
import { answer, refuse } from '../server/answer'
import { collection } from '../server/collection'
import { requireOwn } from '../server/rights'

const collected = collection<CollectInfo & { userId: string }>('collected', () => [])

/** Everybody's favourites of one record. */
export function favourites(collectType: CollectInfo['collectType'], infoId: string) {
  return collected.filter((one) => one.collectType === collectType && one.infoId === infoId)
}

answer(collectApi.save, ({ params, user }) => {
  const { collectType, infoId } = params
  if (!collectType || !infoId) refuse('请选择要收藏的内容')
  const stored = favourites(collectType, infoId).find((one) => one.userId === user.id)
  // The refusal carries the id of the stored entry, so the caller can still delete a favourite
  // that it didn't know of.
  if (stored) refuse('您已收藏', ALREADY_SAVED, { data: { id: stored.id } })
  return { id: collected.save({ collectType, infoId, userId: user.id }).id }
})
answer(collectApi.delete, ({ params, user }) => {
  collected.remove(requireOwn(collected.get(params.id) ?? refuse('收藏不存在'), user).id)
})

import { shallowRef } from 'vue'
import { commonApi, type SearchHistoryEntry } from '@/api/common'
import { ok } from '@/api/operation'
import { confirmDelete } from '@/components/dialog/confirmDelete'

/** What the officer has searched for under a module code. */
export function useSearchHistory(where: () => { moduleCode?: string; searchContentType?: string }) {
  const history = shallowRef<SearchHistoryEntry[]>([])

  async function load() {
    const { moduleCode, searchContentType } = where()
    if (!moduleCode) return
    const reply = await commonApi.searchHistory({ moduleCode, searchContentType, size: 6 })
    if (ok(reply)) history.value = reply.data ?? []
  }

  /** One entry, or all of them. */
  async function remove(entry?: SearchHistoryEntry) {
    const gone = await confirmDelete(
      () =>
        commonApi.delete({
          isDeleteAll: !entry,
          searchHistoryId: entry?.id ?? '',
          moduleCode: where().moduleCode!,
        }),
      {
        title: entry ? '删除历史' : '删除全部历史',
        message: '删除后不可恢复，请谨慎操作！',
      },
    )
    if (!gone) return
    history.value = entry ? history.value.filter(({ id }) => id !== entry.id) : []
    await load()
  }

  return { history, load, remove }
}

import { shallowRef } from 'vue'
import { commonApi, type SearchHistoryEntry } from '@/api/common'
import { ok } from '@/api/operation'
import { confirmDelete } from '@/components/dialog/confirmDelete'

const SHOWN_ENTRIES = 6

/** The officer's last searches on one page, which the back end keeps under the page's module code. */
export function useSearchHistory(searchScope: () => { moduleCode?: string; searchContentType?: string }) {
  const history = shallowRef<SearchHistoryEntry[]>([])

  async function load() {
    const { moduleCode, searchContentType } = searchScope()
    if (!moduleCode) return
    const reply = await commonApi.searchHistory({ moduleCode, searchContentType, size: SHOWN_ENTRIES })
    if (ok(reply)) history.value = reply.data ?? []
  }

  /** Without an entry, `remove` deletes all that are kept under the module code. */
  async function remove(entry?: SearchHistoryEntry) {
    const isDeleted = await confirmDelete(
      () =>
        commonApi.delete({
          isDeleteAll: !entry,
          searchHistoryId: entry?.id ?? '',
          moduleCode: searchScope().moduleCode!,
        }),
      {
        title: entry ? '删除历史' : '删除全部历史',
        message: '删除后不可恢复，请谨慎操作！',
      },
    )
    if (!isDeleted) return
    history.value = entry ? history.value.filter(({ id }) => id !== entry.id) : []
    // An older entry may now be among those to show.
    await load()
  }

  return { history, load, remove }
}

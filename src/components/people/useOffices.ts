import { computed, ref, shallowRef } from 'vue'
import { ok } from '@/api/operation'
import { orgPeopleApi, type Department, type Person } from '@/api/orgPeople'
import { useLoads } from '@/components/useLoads'
import { currentUser } from '@/services/session'
import { withLoading } from '@/utils/tipTool'

/** The officer's unit or one of its departments. */
interface Office {
  id: string
  name: string
}

interface Options {
  /** The task for which people are chosen. */
  taskId?: string
  /**
   * Whether the departments are in view. Only then the page offers to load them again after a failure. A tip tells of
   * the failure in any case. A screen that always shows them needs no such function.
   */
  mentionsFailure?: () => boolean
}

/** Lets the officer go down the departments of his unit. */
export function useOffices({ taskId, mentionsFailure }: Options) {
  /** The path from the unit down to the department that is shown. */
  const path = ref<Office[]>([])
  const departments = shallowRef<Department[]>([])
  const people = shallowRef<Person[]>([])

  /** The path that the officer wants to see. It becomes `path` once its people have been loaded. */
  let requestedPath: Office[] = []
  const load = useLoads(async () => {
    const loadedPath = requestedPath
    const officeId = loadedPath[loadedPath.length - 1].id
    const reply = await withLoading(orgPeopleApi.appQueryDeptAndPersonPart({ officeId, taskId }))
    if (!ok(reply)) return reply
    path.value = loadedPath
    departments.value = reply.data?.departList ?? []
    people.value = reply.data?.peopleList ?? []
    return reply
  }, mentionsFailure)

  function open(newPath: Office[]) {
    requestedPath = newPath
    return load()
  }

  return {
    path,
    office: computed(() => path.value.at(-1)),
    departments,
    people,
    openUnit() {
      const unit = currentUser()?.companyDTO
      return unit && open([{ id: unit.id, name: unit.name }])
    },
    enter: ({ id, name }: Office) => open([...path.value, { id, name }]),
    returnTo: (level: number) => open(path.value.slice(0, level + 1)),
  }
}

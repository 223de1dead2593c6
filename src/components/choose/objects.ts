import { computed, ref, shallowRef, type Ref } from 'vue'
import { areaApi, TOWNSHIP, type ObjectsArea } from '@/api/area'
import { checkObjectsApi, type CheckObjectRecord } from '@/api/checkObject'
import { ok } from '@/api/operation'
import { usePagedList } from '@/components/list/usePagedList'
import { useLoads } from '@/components/useLoads'
import { currentUser } from '@/services/session'
import { withLoading } from '@/utils/tipTool'

/** What every screen that chooses check objects takes and answers. */
export interface ChoosesObjects {
  args: {
    /** Only objects that are supervised under this law type. */
    lawTypeCode?: string
  }
  /** What was chosen before. */
  handed: CheckObjectRecord[]
  answer: CheckObjectRecord[]
}

/** The objects chosen so far, in their order. A single choice can be taken back. */
export function useChosenObjects(before: CheckObjectRecord[], several: boolean) {
  const chosen = ref(before) as Ref<CheckObjectRecord[]>
  const has = (id: string) => chosen.value.some((one) => one.checkObjectsDirectoryId === id)

  function remove(id: string) {
    chosen.value = chosen.value.filter((one) => one.checkObjectsDirectoryId !== id)
  }

  return {
    chosen,
    has,
    remove,
    toggle(object: CheckObjectRecord) {
      if (has(object.checkObjectsDirectoryId)) remove(object.checkObjectsDirectoryId)
      else chosen.value = several ? [...chosen.value, object] : [object]
    },
  }
}

interface Step {
  code: string
  name: string
  /** Objects lie in it, and no further areas. */
  holdsObjects?: boolean
}

/**
 * The directory from the area of the officer's unit down to the townships, which hold the objects; `shows`
 * tells whether the screen shows it.
 */
export function useObjectsByArea(lawTypeCode = '', shows?: () => boolean) {
  const steps = ref<Step[]>([])
  const current = ref(0)
  const areas = shallowRef<ObjectsArea[]>([])
  /** How many objects there are in all. */
  const sum = ref(0)
  const inTownship = computed(() => !!steps.value[current.value]?.holdsObjects)
  const objects = usePagedList<CheckObjectRecord>((page) =>
    checkObjectsApi.list({
      current: page,
      size: 15,
      areaId: steps.value[current.value].code,
      supervisesType: lawTypeCode,
    }),
  )

  let wanted = { level: 0, way: steps.value }
  const load = useLoads(async () => {
    const { level, way } = wanted
    const { code, holdsObjects } = way[level]
    if (!holdsObjects) {
      const reply = await withLoading(areaApi.listByParentId({ parentId: code, lawTypeCode }))
      if (!ok(reply)) return reply
      areas.value = reply.data
      sum.value ||= reply.data.reduce((total, area) => total + (area.checkObjectCount ?? 0), 0)
    }
    steps.value = way
    current.value = level
    objects.clear()
    if (holdsObjects) objects.reload()
    return []
  }, shows)

  function open(level: number, way = steps.value) {
    wanted = { level, way }
    return load()
  }

  return {
    /** Steps below the current one stay until another way is taken. */
    steps: computed(() =>
      steps.value.map(({ name }, level) => ({ name: level ? name : `${name}(${sum.value})` })),
    ),
    current,
    areas,
    objects,
    inTownship,
    openUnit() {
      const unit = currentUser()?.companyDTO
      return unit && open(0, [{ name: unit.areaDTO.name, code: unit.area }])
    },
    returnTo: (level: number) => open(level),
    enter({ code, name, type }: ObjectsArea) {
      const step = { code, name, holdsObjects: Number(type) === TOWNSHIP }
      return open(current.value + 1, [...steps.value.slice(0, current.value + 1), step])
    },
  }
}

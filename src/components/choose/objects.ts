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
    /** Offers only objects that are supervised under this law type. */
    lawTypeCode?: string
  }
  /** The objects that were chosen before. */
  handed: CheckObjectRecord[]
  answer: CheckObjectRecord[]
}

/** The objects chosen so far, in the order of the taps. Without `several` a tap replaces the choice. */
export function useChosenObjects(chosenBefore: CheckObjectRecord[], several: boolean) {
  const chosen = ref(chosenBefore) as Ref<CheckObjectRecord[]>
  const isChosen = (id: string) => chosen.value.some((one) => one.checkObjectsDirectoryId === id)

  function remove(id: string) {
    chosen.value = chosen.value.filter((one) => one.checkObjectsDirectoryId !== id)
  }

  return {
    chosen,
    isChosen,
    remove,
    toggle(object: CheckObjectRecord) {
      if (isChosen(object.checkObjectsDirectoryId)) remove(object.checkObjectsDirectoryId)
      else chosen.value = several ? [...chosen.value, object] : [object]
    },
  }
}

/** One level of the way down to the objects: an area. */
interface Step {
  code: string
  name: string
  /** The area is a township: it has a list of objects instead of further areas. */
  isTownship?: boolean
}

/**
 * The directory of objects by area: from the area of the officer's unit down to a township, whose objects are then
 * listed. If an area can't be loaded, a tip says so. The page also offers to load again, but only while it shows the
 * directory. `mentionsFailure` answers whether it shows the directory now.
 */
export function useObjectsByArea(lawTypeCode = '', { mentionsFailure }: { mentionsFailure: () => boolean }) {
  const steps = ref<Step[]>([])
  const currentLevel = ref(0)
  const areas = shallowRef<ObjectsArea[]>([])
  /** How many objects lie in the area of the officer's unit. */
  const total = ref(0)
  const inTownship = computed(() => !!steps.value[currentLevel.value]?.isTownship)
  const objects = usePagedList<CheckObjectRecord>(
    (page) =>
      checkObjectsApi.list({
        current: page,
        size: 15,
        areaId: steps.value[currentLevel.value].code,
        supervisesType: lawTypeCode,
      }),
    { key: 'checkObjectsDirectoryId' },
  )

  /** Where the officer wants to go. `steps` and `currentLevel` follow once the areas there have been loaded. */
  let wanted = { level: 0, way: steps.value }
  const load = useLoads(async () => {
    const { level, way } = wanted
    const { code, isTownship } = way[level]
    if (!isTownship) {
      const reply = await withLoading(areaApi.listByParentId({ parentId: code, lawTypeCode }))
      if (!ok(reply)) return reply
      areas.value = reply.data
      // The first areas that are loaded are those of the whole unit.
      total.value ||= reply.data.reduce((sum, area) => sum + (area.checkObjectCount ?? 0), 0)
    }
    steps.value = way
    currentLevel.value = level
    objects.clear()
    if (isTownship) objects.reload()
    // `useLoads` takes an empty list of answers as a success.
    return []
  }, mentionsFailure)

  function open(level: number, way = steps.value) {
    wanted = { level, way }
    return load()
  }

  return {
    /** After a return to a higher level, the lower steps stay until the officer opens another area. */
    steps: computed(() =>
      steps.value.map(({ name, isTownship }, level) => {
        const isAreaOfUnit = level === 0
        if (!isAreaOfUnit) return { name }
        return { name: `${name}(${isTownship ? objects.total : total.value})` }
      }),
    ),
    currentLevel,
    areas,
    objects,
    inTownship,
    openUnit() {
      const unit = currentUser()?.companyDTO
      if (!unit) return undefined
      // The level of a unit's area is counted from the nation, and `TOWNSHIP` from the province.
      const isTownship = Number(unit.areaDTO.type) === TOWNSHIP + 1
      return open(0, [{ name: unit.areaDTO.name, code: unit.area, isTownship }])
    },
    returnTo: (level: number) => open(level),
    enter({ code, name, type }: ObjectsArea) {
      const step = { code, name, isTownship: Number(type) === TOWNSHIP }
      return open(currentLevel.value + 1, [...steps.value.slice(0, currentLevel.value + 1), step])
    },
  }
}

import { ref, shallowRef } from 'vue'
import { ok, type Reply } from '@/api/operation'
import { tipFailure } from '@/services/operations'

/** One level of a path from the province down. A step without a code is a prompt, such as "请选择县". */
export interface AreaStep {
  name: string
  code?: string
  /** The number of the area's level, if the back end has sent it. */
  type?: string
}

export interface AreaRow extends AreaStep {
  code: string
  checkObjectCount?: number
}

/** With this `from`, the page `selectArea` refuses an address that ends exactly at the level of the officer's unit. */
export const REFUSES_UNITS_LEVEL = 1
/** With this `from`, the page `selectArea` shows how many check objects lie in each area. */
export const WITH_OBJECT_COUNTS = 2

export const LEVELS = 5
const prompts = ['', '请选择市', '请选择县', '请选择街道', '请选择村庄']

/** The path without its prompt. */
export function chosenSteps(steps: AreaStep[]) {
  return steps.filter((step) => step.code)
}

function withPrompt(steps: AreaStep[], levels = LEVELS): AreaStep[] {
  return steps.length && steps.length < levels ? [...steps, { name: prompts[steps.length] }] : steps
}

/** The levels below `level` are removed. */
export function chooseStep(steps: AreaStep[], level: number, { name, code }: AreaStep, levels = LEVELS) {
  return withPrompt([...steps.slice(0, level), { name, code }], levels)
}

/**
 * Some addresses may not end at the level of the unit's own area. If the path ends there, this answers the prompt for
 * the next level, else undefined. `ownLevel` is the unit's level, counted from the nation as 1.
 */
export function promptAtUnitsLevel(steps: AreaStep[], ownLevel: number) {
  const chosenCount = chosenSteps(steps).length
  // The path begins with the province, which is level 2.
  const lastLevel = chosenCount + 1
  const prompt = steps[chosenCount]
  return lastLevel === ownLevel ? prompt?.name : undefined
}

interface Source {
  children(code: string): Promise<Reply<AreaRow[]>>
  /** Loads the path from the province down to an area. */
  pathTo?(code: string): Promise<Reply<AreaStep[]>>
  levels?: number
  /** If no areas lie in the chosen one, the list still shows the chosen one among its neighbours. */
  keepsNeighbours?: boolean
}

/** Lets the officer go down the areas, one level at a time. `current` is the level that he chooses now. */
export function useAreaPath({ children, pathTo, levels = LEVELS, keepsNeighbours }: Source) {
  const steps = ref<AreaStep[]>([])
  const current = ref(0)
  const rows = shallowRef<AreaRow[]>([])
  /** The level of the areas in `rows`. It differs from `current` while there is no list for `current`. */
  let shownLevel = 0
  let listRound = 0

  const loadLevel = (level: number) => children(level ? steps.value[level - 1].code! : 'root')

  /** If a level has no areas, `keepsNeighbours` leaves the list of the level above on the screen. */
  async function showLevel(level: number, loading = loadLevel(level)): Promise<void> {
    const thisRound = ++listRound
    const reply = await loading
    if (thisRound !== listRound) return
    if (!ok(reply)) return tipFailure(reply)
    if (reply.data.length || !keepsNeighbours || !level) {
      rows.value = reply.data
      shownLevel = level
      return
    }
    // The level above becomes current again, with the chosen area ticked among its neighbours. Villages are the
    // exception: if a township lists none, as most do, the prompt for the village stays current above the list of
    // townships.
    if (level < LEVELS - 1) current.value = level - 1
    // Without a list from before, the neighbours of the chosen area are loaded.
    if (!rows.value.length) await showLevel(level - 1)
  }

  return {
    steps,
    current,
    rows,
    /** The list for the current level has come, and names no areas. */
    hasNothingToChoose: () => shownLevel === current.value && !rows.value.length,
    /**
     * The list shows the areas in the last chosen one or, if that lies on the last level, its neighbours. With
     * `amongNeighbours`, which is only for a source without `pathTo`, it shows the last chosen one among its
     * neighbours.
     */
    async open(path: AreaStep[], { amongNeighbours = false } = {}) {
      const chosen = chosenSteps(path)
      const last = chosen.at(-1)
      // An area may come with its code alone. It isn't shown until `pathTo` has loaded its name.
      const named = chosen.filter((step) => step.name)
      steps.value = amongNeighbours ? path : withPrompt(named, levels)
      // The list belongs to the last step. That is the prompt, but with `amongNeighbours` the last chosen area.
      const level = Math.max((amongNeighbours ? chosen : steps.value).length - 1, 0)
      current.value = level
      rows.value = []
      const thisRound = ++listRound
      const loading = loadLevel(level)
      const loadedPath = last && pathTo ? await pathTo(last.code!) : undefined
      if (thisRound !== listRound) return
      if (loadedPath && ok(loadedPath) && loadedPath.data.length) {
        steps.value = withPrompt(loadedPath.data, levels)
        current.value = steps.value.length - 1
      }
      await showLevel(current.value, current.value === level ? loading : undefined)
    },
    async choose(row: AreaStep) {
      const level = shownLevel
      steps.value = chooseStep(steps.value, level, row, levels)
      current.value = level
      if (level + 1 >= levels) return
      current.value = level + 1
      await showLevel(level + 1)
    },
    async reopen(level: number) {
      current.value = level
      await showLevel(level)
    },
  }
}

import { ref, shallowRef } from 'vue'
import { ok, type Reply } from '@/api/operation'

/** One level of a path from the province down; without a code it only says what comes next. */
export interface AreaStep {
  name: string
  code?: string
  /** The area's level, where the back end said it. */
  type?: string
}

export interface AreaRow extends AreaStep {
  code: string
  /** How many check objects lie there. */
  checkObjectCount?: number
}

export const LEVELS = 5
const prompts = ['', '请选择市', '请选择县', '请选择街道', '请选择村庄']

export function chosenSteps(steps: AreaStep[]) {
  return steps.filter((step) => step.code)
}

/** The path with what is to be chosen next, unless it has reached its last level. */
export function withPrompt(steps: AreaStep[], levels = LEVELS): AreaStep[] {
  return steps.length && steps.length < levels ? [...steps, { name: prompts[steps.length] }] : steps
}

/** What lay below a level that is chosen again no longer holds. */
export function chooseStep(steps: AreaStep[], at: number, { name, code }: AreaStep, levels = LEVELS) {
  return withPrompt([...steps.slice(0, at), { name, code }], levels)
}

interface Source {
  children(code: string): Promise<Reply<AreaRow[]>>
  /** From the province down to that area. */
  chain?(code: string): Promise<Reply<AreaStep[]>>
  levels?: number
  /** An area without areas in it stays chosen among its neighbours, instead of showing an empty list. */
  staysAtLast?: boolean
}

/** Walking down the areas, one level at a time. */
export function useAreaPath({ children, chain, levels = LEVELS, staysAtLast }: Source) {
  const steps = ref<AreaStep[]>([])
  const current = ref(0)
  const rows = shallowRef<AreaRow[]>([])
  /** The level whose areas are shown; a new list may still be on its way. */
  let shown = 0
  let round = 0

  async function list(level: number): Promise<void> {
    const own = ++round
    const reply = await children(level ? steps.value[level - 1].code! : 'root')
    if (own !== round || !ok(reply)) return
    if (reply.data.length || !staysAtLast || !level) {
      rows.value = reply.data
      shown = level
      return
    }
    current.value = level - 1
    // Nothing was shown before: the neighbours are what there is to choose from.
    if (!rows.value.length) await list(level - 1)
  }

  return {
    steps,
    current,
    rows,
    /** `resume` shows the last chosen area among its neighbours; else the areas in it are next. */
    async open(path: AreaStep[], resume = false) {
      const chosen = chosenSteps(path)
      const last = chosen.at(-1)
      steps.value = resume ? path : withPrompt(chosen, levels)
      current.value = Math.max(resume || chosen.length >= levels ? chosen.length - 1 : chosen.length, 0)
      rows.value = []
      const listing = list(current.value)
      const own = round
      const found = last && chain ? await chain(last.code!) : undefined
      if (found && ok(found) && found.data.length === chosen.length && own === round)
        steps.value = [...found.data, ...steps.value.slice(chosen.length)]
      await listing
    },
    async choose(row: AreaStep) {
      const at = shown
      steps.value = chooseStep(steps.value, at, row, levels)
      current.value = at
      if (at + 1 >= levels) return
      current.value = at + 1
      await list(at + 1)
    },
    async reopen(level: number) {
      current.value = level
      await list(level)
    },
  }
}

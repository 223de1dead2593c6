import { ref, shallowRef } from 'vue'
import { ok, type Reply } from '@/api/operation'
import { tipFailure } from '@/services/operations'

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
function withPrompt(steps: AreaStep[], levels = LEVELS): AreaStep[] {
  return steps.length && steps.length < levels ? [...steps, { name: prompts[steps.length] }] : steps
}

/** What lay below a level that is chosen again no longer holds. */
export function chooseStep(steps: AreaStep[], at: number, { name, code }: AreaStep, levels = LEVELS) {
  return withPrompt([...steps.slice(0, at), { name, code }], levels)
}

/**
 * An address that stops at the officer's own area says nothing new: what is still to be chosen there.
 * `ownLevel` counts the nation as the first level.
 */
export function missingStep(steps: AreaStep[], ownLevel: number) {
  const last = steps.at(-1)
  return steps.length === ownLevel && !last?.code ? last?.name : undefined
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

  const ask = (level: number) => children(level ? steps.value[level - 1].code! : 'root')

  async function list(level: number, asked = ask(level)): Promise<void> {
    const own = ++round
    const reply = await asked
    if (own !== round) return
    if (!ok(reply)) return tipFailure(reply)
    if (reply.data.length || !staysAtLast || !level) {
      rows.value = reply.data
      shown = level
      return
    }
    // Few townships list their villages, so there the question stays open over the townships.
    if (level < LEVELS - 1) current.value = level - 1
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
      // An area may come with its code alone. Until the chain brings its name, nobody can choose it.
      const named = chosen.filter((step) => step.name)
      steps.value = resume ? path : withPrompt(named, levels)
      const level = Math.max((resume ? chosen : steps.value).length - 1, 0)
      current.value = level
      rows.value = []
      const own = ++round
      const asked = ask(level)
      const found = last && chain ? await chain(last.code!) : undefined
      if (own !== round) return
      if (found && ok(found) && found.data.length) {
        steps.value = withPrompt(found.data, levels)
        current.value = steps.value.length - 1
      }
      await list(current.value, current.value === level ? asked : undefined)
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

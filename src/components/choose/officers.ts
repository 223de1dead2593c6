import { computed, ref, type Ref } from 'vue'
import type { LawPerson } from '@/api/case/investigation'
import type { Envelope, Reply } from '@/api/operation'
import { currentUser } from '@/services/session'

/** What every screen that chooses officers takes and answers. */
export interface ChoosesOfficers {
  args: {
    title?: string
    /** Shown while nobody is chosen. */
    prompt?: string
    /** Said to whoever chooses too few. */
    tooFew?: string
    /**
     * 1: for a decision that stands. Those with whom the officer often decides come first, not the directory,
     * and nobody is asked for his certificate number.
     */
    usual?: string
    /** 1: one officer, such as who keeps the record. */
    single?: string
    /** The record that the choice is saved into, where the screen does that. */
    id?: string
  }
  /** Who was chosen before. */
  handed: LawPerson[]
  answer: LawPerson[]
}

/** A record of officers; `read` answers whom it names by now. */
export interface OfficersRecord {
  read(id: string): Promise<Reply<LawPerson[]>>
  save(chosen: LawPerson[], id: string): Promise<Envelope>
}

/** An officer as the directory, the unit's departments, the search by name and records write him. */
export interface ListedOfficer extends Partial<LawPerson> {
  id?: string
  name?: string
  userInfoDTO?: { lawNumber?: string }
}

export function lawPersonOf(one: ListedOfficer): LawPerson {
  const userId = one.userId || one.id || ''
  return {
    userId,
    userName: one.userName || one.name || '',
    lawNumber: one.lawNumber || one.userInfoDTO?.lawNumber || '',
    isCreateUser: one.isCreateUser || userId === currentUser()?.id ? 1 : 0,
  }
}

interface Rules {
  single: boolean
  /** Who made the document can't leave it either. */
  ofCase: boolean
  /** Anybody may be chosen; otherwise the officer himself stays. */
  free: boolean
  /** Each needs a certificate number. */
  numbered: boolean
  /** Asks for a missing number; undefined when it stays missing. */
  askNumber(officer: LawPerson): Promise<string | undefined>
}

/** The officers chosen so far, in their order. */
export function useChosenOfficers(
  before: ListedOfficer[],
  { single, free, numbered, ofCase, askNumber }: Rules,
) {
  const me = currentUser()
  const keepsMe = !free && !single
  const chosen = ref(before.map(lawPersonOf)) as Ref<LawPerson[]>
  if (keepsMe && me && !chosen.value.length) chosen.value = [lawPersonOf(me)]
  const staying = chosen.value
    .filter((one) => keepsMe && (one.userId === me?.id || (ofCase && one.isCreateUser)))
    .map((one) => one.userId)

  const has = (userId: string) => chosen.value.some((one) => one.userId === userId)
  const isLocked = (userId: string) => staying.includes(userId)
  /** The first one stands for the record, so nobody joins him before he has a number. */
  const waiting = computed(() => numbered && !!chosen.value[0] && !chosen.value[0].lawNumber)

  function remove(userId: string) {
    if (!isLocked(userId)) chosen.value = chosen.value.filter((one) => one.userId !== userId)
  }

  async function askFirst() {
    const [first] = chosen.value
    const lawNumber = await askNumber(first)
    if (lawNumber)
      chosen.value = chosen.value.map((one) => (one.userId === first.userId ? { ...one, lawNumber } : one))
  }

  return {
    chosen,
    has,
    isLocked,
    keepsMe,
    waiting,
    askFirst,
    remove,
    async tap(listed: ListedOfficer) {
      const officer = lawPersonOf(listed)
      if (isLocked(officer.userId)) return
      if (waiting.value && !single) return askFirst()
      if (has(officer.userId)) return single || remove(officer.userId)
      if (numbered && !officer.lawNumber) {
        const lawNumber = await askNumber(officer)
        if (!lawNumber) return
        officer.lawNumber = lawNumber
      }
      chosen.value = single ? [officer] : [...chosen.value, officer]
    },
  }
}

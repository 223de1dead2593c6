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
    tooFewMessage?: string
    /**
     * 1: changes the officers of an existing decision. The officer's usual colleagues then come first, in place of the
     * directory, and nobody is asked for a missing certificate number.
     */
    usual?: string
    /** 1: exactly one officer is chosen, such as the one who keeps the record. */
    single?: string
    /** The record in which the screen saves the choice, if it does so. */
    id?: string
  }
  /** The officers who were chosen before. */
  handed: LawPerson[]
  answer: LawPerson[]
}

export interface OfficersRecord {
  read(id: string): Promise<Reply<LawPerson[]>>
  save(chosen: LawPerson[], id: string): Promise<Envelope>
}

/**
 * An officer as the lists have him. The directory, the departments, the search and records name the fields otherwise.
 */
export interface ListedOfficer extends Partial<LawPerson> {
  id?: string
  name?: string
  userInfoDTO?: { lawNumber?: string }
}

/**
 * The officer with the field names of records. `isCreateUser` is also set for the officer who is signed in, because he
 * edits the document.
 */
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
  /** One officer is chosen. Then an empty choice stays empty, and anybody can be taken out. */
  single: boolean
  /**
   * Only officers of the case can be chosen. Unless `single` or `unrestricted` is set, those who made or edited the
   * document (`isCreateUser`) can't be taken out.
   */
  onlyOfCase: boolean
  /**
   * Any number of officers may be chosen. Otherwise an empty choice begins with the officer himself, and if he is
   * chosen at the start, he can't be taken out.
   */
  unrestricted: boolean
  /** Each chosen officer must have a certificate number. */
  needsNumber: boolean
  /** Answers undefined when no number was given. */
  askNumber(officer: LawPerson): Promise<string | undefined>
}

export function useChosenOfficers(
  chosenBefore: ListedOfficer[],
  { single, unrestricted, needsNumber, onlyOfCase, askNumber }: Rules,
) {
  const me = currentUser()
  const keepsMe = !unrestricted && !single
  const chosen = ref(chosenBefore.map(lawPersonOf)) as Ref<LawPerson[]>
  if (keepsMe && me && !chosen.value.length) chosen.value = [lawPersonOf(me)]
  // Where the officer himself can't be taken out, those who made or edited the document of the case can't either.
  const lockedIds = chosen.value
    .filter((one) => keepsMe && (one.userId === me?.id || (onlyOfCase && one.isCreateUser)))
    .map((one) => one.userId)

  const isChosen = (userId: string) => chosen.value.some((one) => one.userId === userId)
  const isLocked = (userId: string) => lockedIds.includes(userId)
  /** The first officer is the one in charge. Until he has a certificate number, no others can be added. */
  const firstLacksNumber = computed(() => needsNumber && !!chosen.value[0] && !chosen.value[0].lawNumber)

  function remove(userId: string) {
    if (!isLocked(userId)) chosen.value = chosen.value.filter((one) => one.userId !== userId)
  }

  async function askNumberOfFirst() {
    const [first] = chosen.value
    const lawNumber = await askNumber(first)
    if (lawNumber)
      chosen.value = chosen.value.map((one) => (one.userId === first.userId ? { ...one, lawNumber } : one))
  }

  return {
    chosen,
    isChosen,
    isLocked,
    keepsMe,
    firstLacksNumber,
    askNumberOfFirst,
    remove,
    async toggle(listed: ListedOfficer) {
      const officer = lawPersonOf(listed)
      if (isLocked(officer.userId)) return
      if (firstLacksNumber.value && !single) return askNumberOfFirst()
      if (isChosen(officer.userId)) {
        // Where one officer is chosen, a second tap on him doesn't take him out. The bar at the foot does that.
        if (!single) remove(officer.userId)
        return
      }
      if (needsNumber && !officer.lawNumber) {
        const lawNumber = await askNumber(officer)
        if (!lawNumber) return
        officer.lawNumber = lawNumber
      }
      chosen.value = single ? [officer] : [...chosen.value, officer]
    },
  }
}

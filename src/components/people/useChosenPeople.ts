import { shallowRef } from 'vue'
import { onShow } from '@/stack'
import { storageTool } from '@/utils/storageTool'

export interface ChosenPerson {
  id: string
  name: string
  /** The ids of the person's unit and departments, joined by ",". Missing where they aren't known. */
  parentIds?: string
}

/** The storage key for the recipients of the mail or notice that is being written. */
export const RECIPIENTS = 'current_choose_people'

/** The storage key for the people who shall take over or share a step of a process. */
export const APPROVERS = 'current_process_choose_people'

/** Sets the people with whom the next choice under this key begins. */
export function storeChosenPeople(key: string, people: ChosenPerson[]) {
  storageTool.data.set(key, people)
}

/**
 * People who are chosen on several pages, one after the other. The pages share them by the storage, so each change is
 * stored at once.
 */
export function useChosenPeople(key: string) {
  const readStored = () => {
    const storedPeople = storageTool.data.get<ChosenPerson[]>(key)
    return Array.isArray(storedPeople) ? storedPeople : []
  }
  const chosen = shallowRef(readStored())
  onShow(() => (chosen.value = readStored()))

  function store(people: ChosenPerson[]) {
    chosen.value = people
    storageTool.data.set(key, people)
  }
  const has = (id: string) => chosen.value.some((one) => one.id === id)
  const remove = (test: (person: ChosenPerson) => boolean) => store(chosen.value.filter((one) => !test(one)))
  /** Someone who is chosen already is replaced: the new entry may know his department, the old one not. */
  const add = (people: ChosenPerson[]) =>
    store([
      ...chosen.value.map((one) => people.find(({ id }) => id === one.id) ?? one),
      ...people.filter(({ id }) => !has(id)),
    ])

  return {
    chosen,
    has,
    add,
    remove,
    toggle(person: ChosenPerson) {
      if (has(person.id)) remove((one) => one.id === person.id)
      else add([person])
    },
  }
}

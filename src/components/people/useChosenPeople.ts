import { shallowRef } from 'vue'
import { onShow } from '@/stack'
import { storageTool } from '@/utils/storageTool'

/** A person's record as the back end answered it. */
export interface ChosenPerson {
  id: string
  name: string
  /** Ids of the unit and the departments above, joined by ","; members of custom groups may lack it. */
  parentIds?: string
}

/** The recipients of the mail or notice that is being written. */
export const RECIPIENTS = 'current_choose_people'

/** Those who are to take or share a step of a process. */
export const APPROVERS = 'current_process_choose_people'

/** What a picker starts from. */
export function storeChosenPeople(key: string, people: ChosenPerson[] = []) {
  storageTool.data.set(key, people)
}

/** People gathered on several pages in turn, in the order chosen; every change is kept at once. */
export function useChosenPeople(key: string) {
  const read = () => {
    const kept = storageTool.data.get<ChosenPerson[]>(key)
    return Array.isArray(kept) ? kept : []
  }
  const chosen = shallowRef(read())
  onShow(() => (chosen.value = read()))

  function keep(people: ChosenPerson[]) {
    chosen.value = people
    storageTool.data.set(key, people)
  }
  const has = (id: string) => chosen.value.some((one) => one.id === id)
  const remove = (test: (person: ChosenPerson) => boolean) => keep(chosen.value.filter((one) => !test(one)))
  /** Whoever stands here already, perhaps without his department, is taken as he comes now. */
  const add = (people: ChosenPerson[]) =>
    keep([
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

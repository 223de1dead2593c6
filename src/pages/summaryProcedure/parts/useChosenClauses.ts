import { shallowRef } from 'vue'
import type { TypedClause } from '@/api/case/simple'

/** What was chosen already, and what is ticked now; all of it goes back. */
export function useChosenClauses(before: TypedClause[] = []) {
  const chosen = shallowRef(before)
  const has = ({ code }: Pick<TypedClause, 'code'>) => chosen.value.some((one) => one.code === code)
  return {
    chosen,
    has,
    toggle(clause: TypedClause) {
      chosen.value = has(clause)
        ? chosen.value.filter((one) => one.code !== clause.code)
        : [...chosen.value, clause]
    },
  }
}

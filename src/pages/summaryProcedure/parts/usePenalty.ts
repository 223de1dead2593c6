import dayjs from 'dayjs'
import { computed, ref, type Ref } from 'vue'
import { ok } from '@/api/operation'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { useDraft } from '@/components/form/useDraft'
import {
  BASIS,
  BY_BANK,
  standardClause,
  storedClauses,
  VIOLATED,
  type TypedClause,
} from '@/rules/penaltyClauses'
import { tipFailure } from '@/services/operations'

const undecided = () => ({
  violated: [] as TypedClause[],
  basis: [] as TypedClause[],
  standards: [] as TypedClause[],
  /** To be put right by the date; at once otherwise. */
  byDate: false,
  date: dayjs().format('YYYY-MM-DD'),
  warned: false,
  fined: false,
  fineAmount: '',
  /** 0 until a way to pay was chosen. */
  paymentType: 0,
  payFineBank: '',
})

/**
 * The penalty as both forms of a fine on the spot write it. Each adds fields of its own, and says what stands
 * there first, what is checked, and when it is saved.
 */
export function usePenalty<Own extends object>(draftName: () => string, own: Own) {
  const penalty = ref({ ...undecided(), ...own }) as Ref<ReturnType<typeof undecided> & Own>
  /** What stands there is known; from here on the officer's changes are kept. */
  const ready = ref(false)
  const draft = useDraft(() => (ready.value ? draftName() : undefined), penalty)

  return {
    penalty,
    ready,
    draft,
    /** Without a fine there is nothing to pay, and on the spot it needs no bank. */
    payment: computed(() => {
      const { fined, fineAmount, paymentType, payFineBank } = penalty.value
      return {
        fineAmount: fined ? fineAmount : '',
        paymentType: (fined && paymentType) || ('' as const),
        payFineBank: fined && paymentType === BY_BANK ? payFineBank : '',
      }
    }),
  }
}

/** What the law says of an act; undefined, and told, when it doesn't come. */
export async function lawOfAct(lawEhaviorId: string, failure: string) {
  const reply = await summaryProcedureApi.queryDetailByEhaviorId({ lawEhaviorId })
  if (!ok(reply)) return void tipFailure(reply, failure)
  const { rulationsVOList, discretionVOList } = reply.data
  const of = (kind: number) =>
    storedClauses(
      kind,
      rulationsVOList.filter(({ type }) => Number(type) === kind),
    )
  return { violated: of(VIOLATED), basis: of(BASIS), standards: discretionVOList.map(standardClause) }
}

import dayjs from 'dayjs'
import { computed, ref, type Ref } from 'vue'
import { ok, type Envelope, type Reply } from '@/api/operation'
import { summaryProcedureApi } from '@/api/summaryProcedure'
import { useDraft } from '@/components/form/useDraft'
import {
  BASIS,
  BY_BANK,
  clauseText,
  discretionText,
  PAID_ON_THE_SPOT,
  clauseFromStandard,
  clausesFromAnswer,
  VIOLATED,
  type DecisionClause,
} from '@/rules/penaltyClauses'
import { paymentWords, dayText } from '@/rules/penaltySentence'
import { tipFailure } from '@/services/operations'
import { tip } from '@/utils/tipTool'

/** The penalty before the officer has decided anything. */
const undecided = () => ({
  violated: [] as DecisionClause[],
  /**
   * The violated clauses as a text. In the newer form it cites all of them; in the older one it holds only what the
   * officer typed beside the chosen ones. The same holds for `basisClause`.
   */
  violateClause: '',
  basis: [] as DecisionClause[],
  basisClause: '',
  standards: [] as DecisionClause[],
  /** True: the party puts things right by `date`. False: at once. */
  byDate: false,
  date: dayjs().format('YYYY-MM-DD'),
  warned: false,
  fined: false,
  fineAmount: '',
  /** 0 until a way to pay was chosen. */
  paymentType: 0,
  payFineBank: '',
})
type Penalty = ReturnType<typeof undecided>

/**
 * Clauses as an officer reads them: the typed `text`, and behind it the chosen `clauses` by law and article, such as
 * "《种子法》第一条". In the newer form the text cites the chosen clauses already. If both are the same words, they stand
 * here once.
 */
const citationText = (text: string, clauses: DecisionClause[]) =>
  [...new Set([text.trim(), clauseText(clauses)])].filter(Boolean).join('、')

interface FieldGroup {
  fields: string[]
  /** What the fields say together, as officers read it. */
  text(penalty: Penalty): string
}

/**
 * Fields that are decided together, because a half of the officer's decision with a half of a colleague's would be
 * nobody's. The groups have the names that officers know, and drafts are stored under these.
 */
const fieldGroups: Record<string, FieldGroup> = {
  违反条款: {
    fields: ['violated', 'violateClause'],
    text: ({ violated, violateClause }) => citationText(violateClause, violated),
  },
  处罚依据: {
    fields: ['basis', 'basisClause'],
    text: ({ basis, basisClause }) => citationText(basisClause, basis),
  },
  自由裁量权: {
    // Only one of the two forms has the field `discretion`. It holds the words of the chosen standards.
    fields: ['standards', 'discretion'],
    text: ({ standards }) => discretionText(standards),
  },
  改正期限: {
    fields: ['byDate', 'date'],
    text: ({ byDate, date }) => (byDate ? `${dayText(date)}之前` : '立即'),
  },
  处罚种类: {
    fields: ['warned', 'fined', 'fineAmount', 'paymentType', 'payFineBank'],
    text({ warned, fined, fineAmount, paymentType, payFineBank }) {
      // While no way to pay is chosen, `paymentType` is 0, which has no text here.
      const waysToPay: Record<number, string> = {
        [PAID_ON_THE_SPOT]: paymentWords.onTheSpot,
        [BY_BANK]: payFineBank,
      }
      const parts = [warned && '警告', fined && `罚款${fineAmount}元`, fined && waysToPay[paymentType]]
      return parts.filter(Boolean).join('，')
    },
  },
}

const groupOf = (field: string) =>
  Object.keys(fieldGroups).find((name) => fieldGroups[name].fields.includes(field))

/** The penalty as its draft keeps it: the fields of a group stand together, under the name of the group. */
function groupFields(penalty: object) {
  const grouped: Record<string, unknown> = {}
  for (const [field, value] of Object.entries(penalty)) {
    const group = groupOf(field)
    if (group) grouped[group] = { ...(grouped[group] as object), [field]: value as unknown }
    else grouped[field] = value
  }
  return grouped
}

/** A case with the id of its illegal act. */
interface WithAct {
  lawEhaviorId: string
}

interface Saving<S, P> {
  /** Reads the case as it is stored by now. */
  read: () => Promise<Reply<S>>
  penaltyIn: (stored: S) => P
  send: (stored: S) => Promise<Envelope>
}

/**
 * The penalty as both forms of a fine on the spot write it. Each form adds `ownFields`, and names in `labels` those
 * in which a colleague's text may not be replaced unseen. The form fills the penalty in, and then calls `startDraft()`.
 */
export function usePenalty<Own extends object>(
  draftName: () => string,
  ownFields: Own,
  labels: { [K in keyof Own]?: string },
) {
  const penalty = ref({ ...undecided(), ...ownFields }) as Ref<Penalty & Own>
  const isLoaded = ref(false)
  /** The penalty before the officer changed it. */
  let proposed = penalty.value
  /** The penalty as the officer last sent it. If its answer was lost, the case may say this already. */
  let lastSent: (Penalty & Own) | undefined
  const draftFields = computed({
    get: () => groupFields(penalty.value),
    set(grouped) {
      for (const [name, value] of Object.entries(grouped)) {
        const isGroup = name in fieldGroups
        Object.assign(penalty.value, isGroup ? value : { [name]: value })
      }
    },
  })
  const sharedGroups = Object.entries(fieldGroups).map(([name, group]) => ({
    key: name,
    label: name,
    // The fields are those of the group alone, and `text` reads no others.
    shown: (fields: object) => group.text(fields as Penalty),
  }))
  const sharedOwn = Object.entries<string | undefined>(labels).flatMap(([key, label]) =>
    label ? { key, label } : [],
  )
  const draft = useDraft(() => (isLoaded.value ? draftName() : undefined), draftFields, {
    shared: () => [...sharedGroups, ...sharedOwn],
  })

  return {
    penalty,
    /** See `useDraft`. */
    lastSaveMayBeStored: draft.lastSaveMayBeStored,
    /** True once the form has called `startDraft()`. */
    isLoaded,
    /**
     * Puts back what the officer typed on an earlier visit and didn't save, and keeps his changes from here on. What
     * the form says before this call is what the law, the unit or the case says.
     */
    startDraft() {
      proposed = { ...penalty.value }
      // Gives the draft its name, by which `useDraft` finds and restores it at once.
      isLoaded.value = true
    },
    /**
     * Saves the penalty into its case. `openedCase` is the case as the form has loaded it: its illegal act is the one
     * to which the penalty belongs. Answers true once the penalty is stored. If it isn't, the officer knows why, or is
     * to look at a colleague's penalty first.
     */
    save: <S extends WithAct>(
      openedCase: WithAct,
      { read, penaltyIn, send }: Saving<S, Partial<Penalty & Own>>,
    ) =>
      draft.save({
        async read() {
          const reply = await read()
          // A colleague may have chosen another act meanwhile, and its clauses are others.
          const isOtherAct = ok(reply) && reply.data.lawEhaviorId !== openedCase.lawEhaviorId
          if (!isOtherAct) return reply
          tip('违法行为已被他人修改，请退出后重新填写处罚内容')
          // Without a code this is a failure: nothing is saved, and no second message follows.
          return { officerKnows: true }
        },
        toFormFields(stored) {
          // What the stored case doesn't say yet, the form shows as it was proposed.
          const theirs = { ...proposed, ...penaltyIn(stored) }
          const theirGroups = groupFields(theirs)
          // The draft recognises what the officer sent last, but only if the fields are exactly the same. The back end
          // may write his clauses otherwise, such as with other marks, and that would look like a colleague's change.
          // So a group that reads like the one he sent last, or like the one in the form, gets his own fields.
          for (const mine of [lastSent, penalty.value]) {
            if (!mine) continue
            const myGroups = groupFields(mine)
            for (const [name, group] of Object.entries(fieldGroups))
              if (group.text(theirs) === group.text(mine)) theirGroups[name] = myGroups[name]
          }
          return theirGroups
        },
        send(stored) {
          lastSent = { ...penalty.value }
          // `read` is given above, so there is a stored case.
          return send(stored!)
        },
      }),
    /** What is sent of the fine: nothing without a fine, and no bank for one that is paid on the spot. */
    payment: computed(() => {
      const { fined, fineAmount, paymentType, payFineBank } = penalty.value
      return {
        fineAmount: fined ? fineAmount : '',
        paymentType: fined && paymentType ? paymentType : ('' as const),
        payFineBank: fined && paymentType === BY_BANK ? payFineBank : '',
      }
    }),
  }
}

/**
 * The clauses that the law has for an act: those that it violates, those on which its penalty rests, and the standards
 * of discretion. If they don't load, the officer is told why, or reads `failure` if the answer doesn't say, and
 * the result is undefined.
 */
export async function lawOfAct(lawEhaviorId: string, failure: string) {
  const reply = await summaryProcedureApi.queryDetailByEhaviorId({ lawEhaviorId })
  if (!ok(reply)) return void tipFailure(reply, failure)
  const { rulationsVOList, discretionVOList } = reply.data
  const clausesOf = (kind: number) =>
    clausesFromAnswer(
      kind,
      rulationsVOList.filter(({ type }) => Number(type) === kind),
    )
  return {
    violated: clausesOf(VIOLATED),
    basis: clausesOf(BASIS),
    standards: discretionVOList.map(clauseFromStandard),
  }
}

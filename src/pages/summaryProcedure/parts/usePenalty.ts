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
  clauseFromStandard,
  storedClauses,
  VIOLATED,
  type DecisionClause,
} from '@/rules/penaltyClauses'
import { paymentWords, dayText } from '@/rules/penaltySentence'
import { tipFailure } from '@/services/operations'
import { tip } from '@/utils/tipTool'

const undecided = () => ({
  violated: [] as DecisionClause[],
  violateClause: '',
  basis: [] as DecisionClause[],
  basisClause: '',
  standards: [] as DecisionClause[],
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
type Penalty = ReturnType<typeof undecided>

const cited = (text: string, clauses: DecisionClause[]) =>
  [...new Set([text.trim(), clauseText(clauses)])].filter(Boolean).join('、')

/** What is decided as a whole, and what it says: nobody means half of his own and half of a colleague's. */
const wholes: Record<string, { fields: string[]; said(penalty: Penalty): string }> = {
  违反条款: {
    fields: ['violated', 'violateClause'],
    said: ({ violated, violateClause }) => cited(violateClause, violated),
  },
  处罚依据: {
    fields: ['basis', 'basisClause'],
    said: ({ basis, basisClause }) => cited(basisClause, basis),
  },
  自由裁量权: { fields: ['standards', 'discretion'], said: ({ standards }) => discretionText(standards) },
  改正期限: {
    fields: ['byDate', 'date'],
    said: ({ byDate, date }) => (byDate ? `${dayText(date)}之前` : '立即'),
  },
  处罚种类: {
    fields: ['warned', 'fined', 'fineAmount', 'paymentType', 'payFineBank'],
    said: ({ warned, fined, fineAmount, paymentType, payFineBank }) =>
      [
        warned && '警告',
        fined && `罚款${fineAmount}元`,
        fined && (paymentType === BY_BANK ? payFineBank : paymentWords.onTheSpot),
      ]
        .filter(Boolean)
        .join('，'),
  },
}
const wholeOf = (field: string) => Object.keys(wholes).find((name) => wholes[name].fields.includes(field))

/** Its fields, those of a whole together. */
function inWholes(penalty: object) {
  const found: Record<string, unknown> = {}
  for (const [field, value] of Object.entries(penalty)) {
    const whole = wholeOf(field)
    found[whole ?? field] = whole ? { ...(found[whole] as object), [field]: value as unknown } : value
  }
  return found
}

interface OfAct {
  lawEhaviorId: string
}

/** A colleague may have chosen another act while this penalty was written, and its clauses are others. */
function isOfAct(opened: OfAct, stored: OfAct) {
  const isSame = opened.lawEhaviorId === stored.lawEhaviorId
  if (!isSame) tip('违法行为已被他人修改，请退出后重新填写处罚内容')
  return isSame
}

interface Decides<S, P> {
  read: () => Promise<Reply<S>>
  penaltyIn: (stored: S) => P
  send: (stored: S) => Promise<Envelope>
}

/**
 * The penalty as both forms of a fine on the spot write it. Each adds fields of its own, with what a colleague's
 * text in them is called, and says what stands there first, what is checked, and when it is saved.
 */
export function usePenalty<Own extends object>(
  draftName: () => string,
  own: Own,
  labels: { [K in keyof Own]?: string },
) {
  const penalty = ref({ ...undecided(), ...own }) as Ref<Penalty & Own>
  /** What stands there is known; from here on the officer's changes are kept. */
  const ready = ref(false)
  let begun = penalty.value
  const kept = computed({
    get: () => inWholes(penalty.value),
    set: (given) => {
      for (const [name, value] of Object.entries(given))
        Object.assign(penalty.value, name in wholes ? value : { [name]: value })
    },
  })
  const draft = useDraft(() => (ready.value ? draftName() : undefined), kept, {
    shared: () => [
      ...Object.keys(wholes).map((name) => ({
        key: name,
        label: name,
        shown: (value: object) => wholes[name].said(value as Penalty),
      })),
      ...Object.entries<string | undefined>(labels).flatMap(([key, label]) => (label ? { key, label } : [])),
    ],
  })

  return {
    penalty,
    ready,
    /** What stands there now is what the law, the unit or the case says. */
    startDraft() {
      begun = { ...penalty.value }
      ready.value = true
    },
    /** Decides it so in the case that was `opened`; `decidedIn` says what the case says of it by now. */
    save: <S extends OfAct>(
      opened: OfAct,
      { read, penaltyIn: decidedIn, send }: Decides<S, Partial<Penalty & Own>>,
    ) =>
      draft.save({
        async read() {
          const reply = await read()
          return ok(reply) && !isOfAct(opened, reply.data) ? { told: true } : reply
        },
        shownAs(stored) {
          const theirs = { ...begun, ...decidedIn(stored) }
          const mine = inWholes(penalty.value)
          // The back end may keep the same clauses in other words than they were sent.
          const same = Object.keys(wholes).filter(
            (name) => wholes[name].said(theirs) === wholes[name].said(penalty.value),
          )
          return { ...inWholes(theirs), ...Object.fromEntries(same.map((name) => [name, mine[name]])) }
        },
        send: (stored) => send(stored!),
      }),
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
  return { violated: of(VIOLATED), basis: of(BASIS), standards: discretionVOList.map(clauseFromStandard) }
}

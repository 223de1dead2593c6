import { computed, proxyRefs, ref, shallowRef } from 'vue'
import { proofInquiryApi, type InquiryQuestion, type KeptQuestion } from '@/api/case/inquiry'
import { ok, readAs, type Reply } from '@/api/operation'
import { mayChangeSigned, withdrawSignatures } from '@/components/case/mayChangeSigned'
import { useDraft } from '@/components/form/useDraft'
import { newFramingQuestions } from '@/rules/inquiryFrame'
import { creatorWithoutDoubles } from '@/services/creation'
import { caseReference, currentInvestigation, mayEditDocument } from '@/services/openCase'
import { tipFailure } from '@/services/operations'

export type Question = Partial<InquiryQuestion> & { question: string }

/** By their places. */
type Framing = Record<number, Question>

const FRAMING = [0, 1, 2, 3]
const at = (place: number, part: 'question' | 'answer') => `${place}/${part}`

/** Text by text, as drafts are kept and colleagues write. */
const textsOf = (framing: Framing) =>
  Object.fromEntries(
    Object.entries(framing).flatMap(([place, { question, answer = '' }]) => [
      [at(Number(place), 'question'), question],
      [at(Number(place), 'answer'), answer],
    ]),
  )

/** A question that is there without its words keeps its place. */
const worded = (asked: Partial<InquiryQuestion>[]): Question[] =>
  asked.map(({ question = '', ...one }) => ({ ...one, question }))

const same = (one: Question, other: Question | undefined) =>
  one.question === other?.question && (one.answer ?? '') === (other.answer ?? '')

/** The questions of one inquiry. Each change is stored at once, and one after the other. */
export function useInquiry(id: string) {
  const state = ref<'loading' | 'ready' | 'empty' | 'failed'>('loading')
  const framing = ref<Framing>({})
  /** What the officers thought of themselves. */
  const added = shallowRef<Question[]>([])
  /** As the back end has the framing questions, or as they are proposed. */
  let known: Framing = {}
  /** Of who was asked; what he signed isn't changed without a word. */
  let signature = ''
  /** The officer knows that it is lost. */
  let givenUp = ''

  const editable = computed(() => state.value === 'ready' && mayEditDocument('inquiry', id))
  const texts = computed({
    get: () => textsOf(framing.value),
    set(typed) {
      const placed = FRAMING.map((place) => {
        const [question, answer] = [typed[at(place, 'question')], typed[at(place, 'answer')]]
        return [place, { ...known[place], question, answer }]
      })
      framing.value = Object.fromEntries(placed) as Framing
    },
  })
  const draft = useDraft(() => (editable.value ? `inquiryFraming/${id}` : undefined), texts, {
    shared: () => Object.keys(texts.value).map((key) => ({ key, label: '', kind: 'multiline' })),
  })

  const read = () => proofInquiryApi.detail({ id, gpId: caseReference().gpId })

  async function load() {
    const reply = await read()
    if (!ok(reply)) {
      state.value = 'failed'
      return tipFailure(reply, '查询失败')
    }
    const { questionDTOList: asked = [], lawUnit, litigantSign } = reply.data
    signature = litigantSign ?? ''
    // What would be proposed was never asked.
    if (!asked.length && !mayEditDocument('inquiry', id)) return (state.value = 'empty')
    take(
      asked.length
        ? worded(asked)
        : newFramingQuestions(lawUnit ?? '', currentInvestigation()?.lawName ?? ''),
    )
    framing.value = { ...known }
    state.value = 'ready'
  }

  function take(all: Question[]) {
    known = { ...all.slice(0, 3), 3: all.at(-1)! }
    added.value = all.slice(3, -1)
  }

  /** As they are stored by now: a colleague may have written on. */
  const latest = () => readAs(read(), ({ questionDTOList }) => worded(questionDTOList))

  async function refresh() {
    const reply = await latest()
    if (ok(reply) && reply.data.length) added.value = reply.data.slice(3, -1)
    return reply
  }

  async function change<A>(sent: Promise<Reply<A>>): Promise<Reply<A>> {
    const reply = await sent
    // Where that fails, it is tried again with the next change.
    if (ok(reply) && signature && (await withdrawSignatures('inquiry', id))) signature = givenUp = ''
    return reply
  }

  const isFramingEdited = () =>
    Object.entries(framing.value).some(([place, one]) => !same(one, known[Number(place)]))

  const sendFraming = () =>
    draft.save({
      quietly: true,
      read: latest,
      shownAs(stored) {
        if (stored.length) take(stored)
        return textsOf(known)
      },
      /** All four at first, so that a record never holds a part of them; then what was changed. */
      async send() {
        const changed = Object.entries(framing.value).filter(
          ([place, one]) => !one.id || !same(one, known[Number(place)]),
        )
        if (!changed.length) return
        const sent = changed.map(([, { id: own, question, answer }]) => ({
          ...(own && { id: own }),
          gpProofInquiryId: id,
          question,
          answer,
        }))
        const reply = await change(proofInquiryApi.saveQuestions(sent))
        if (!ok(reply)) return reply
        changed.forEach(([place, one], i) => {
          const stored = reply.data[i].id
          known = { ...known, [place]: { ...one, id: stored } }
          framing.value = { ...framing.value, [place]: { ...framing.value[Number(place)], id: stored } }
        })
      },
    })

  let turn: Promise<unknown> = Promise.resolve()
  function inTurn<T>(work: () => Promise<T>): Promise<T> {
    const next = turn.then(work)
    turn = next.catch(() => undefined)
    return next
  }

  let saving: { framing: Framing; done: Promise<boolean | undefined> } | undefined
  /**
   * Whether all that was typed is stored; undefined where a colleague's words stand beside it now, to be read
   * first. Who taps his way out of a field saves, and is asked, once.
   */
  function saveFraming() {
    if (saving?.framing === framing.value) return saving.done
    const done = inTurn(async () => !isFramingEdited() || sendFraming()).finally(() => (saving = undefined))
    saving = { framing: framing.value, done }
    return done
  }

  /** What an officer adds stands between the framing questions, so these come first. */
  const keep = (sent: Question[], send: () => Promise<Reply<KeptQuestion[]>>, failure: string) =>
    inTurn(async () => {
      if (!framing.value[0].id && !(await sendFraming())) return false
      const reply = await change(send())
      if (!ok(reply)) {
        tipFailure(reply, failure)
        return false
      }
      const before = new Map(added.value.map((one) => [one.id, one]))
      for (const [i, one] of sent.entries()) {
        const { id: stored, orderNo } = reply.data[i]
        before.set(stored, { ...before.get(stored), ...one, id: stored, orderNo })
      }
      added.value = [...before.values()].sort((a, b) => (a.orderNo ?? 0) - (b.orderNo ?? 0))
      return true
    })

  async function mayChange() {
    if (signature === givenUp || (await mayChangeSigned(signature))) givenUp = signature
    else framing.value = { ...known }
    return signature === givenUp
  }

  /** Answers that were prepared for them are known already. */
  const saveAll = (questions: Question[], failure: string) =>
    keep(
      questions,
      () =>
        proofInquiryApi.saveQuestions(
          questions.map(({ answerList: _, ...one }) => ({ ...one, gpProofInquiryId: id })),
        ),
      failure,
    )

  /** Their texts go along, so they are read again: a colleague may have written on. */
  async function saveOrder() {
    const ids = added.value.map((one) => one.id)
    const now = await refresh()
    if (!ok(now)) {
      tipFailure(now, '排序失败')
      return false
    }
    const place = (one: Question) => (ids.includes(one.id) ? ids.indexOf(one.id) : ids.length)
    added.value = [...added.value].sort((a, b) => place(a) - place(b))
    const sent = added.value.map(({ id, question, answer }, i) => ({ id, question, answer, orderNo: i + 4 }))
    return saveAll(sent, '排序失败')
  }

  const create = creatorWithoutDoubles(proofInquiryApi.saveQuestion, ({ data }) => ({ id: data.id }))

  load()

  return proxyRefs({
    state,
    editable,
    framing,
    added,
    load,
    isFramingEdited,
    write(place: number, change: Partial<Question>) {
      framing.value = { ...framing.value, [place]: { ...framing.value[place], ...change } }
    },
    saveFraming,
    refresh: () => inTurn(refresh),
    /** To be asked before the first change. Who doesn't want to lose the signature has typed nothing. */
    mayChange,
    save({ id: known, question, answer = '' }: Question) {
      const sent = { ...(known && { id: known }), gpProofInquiryId: id, question, answer }
      const send = () => readAs((known ? proofInquiryApi.saveQuestion : create)(sent), (one) => [one])
      return keep([sent], send, '保存失败')
    },
    saveAll,
    saveOrder,
    remove(ids: string[]) {
      return change(proofInquiryApi.deleteQuestions({ ids: ids.join() }))
    },
    dropFromList(ids: string[]) {
      added.value = added.value.filter((one) => !ids.includes(one.id!))
    },
  })
}

export type Inquiry = ReturnType<typeof useInquiry>

import { computed, proxyRefs, ref, shallowRef } from 'vue'
import { proofInquiryApi, type InquiryQuestion, type SavedQuestion } from '@/api/case/inquiry'
import { ok, mapReply, type Reply } from '@/api/operation'
import { mayChangeSigned, withdrawSignatures } from '@/components/case/mayChangeSigned'
import { useDraft } from '@/components/form/useDraft'
import { CLOSING_INDEX, newFramingQuestions, questionSentence } from '@/rules/inquiryFrame'
import { partsOf } from '@/rules/sentence'
import { creatorWithoutDoubles } from '@/services/creation'
import { caseReference, currentInvestigation, mayEditDocument } from '@/services/openCase'
import { tipFailure } from '@/services/operations'
import { withoutDoubleSaves, createQueue } from '@/utils/queue'

export type Question = Partial<InquiryQuestion> & { question: string }

/** The four questions that every inquiry has, by their places: three begin it, and the last one closes it. */
type Framing = Record<number, Question>

/** The places of the four framing questions, as `rules/inquiryFrame.ts` counts them. */
const PLACES = [0, 1, 2, CLOSING_INDEX]
/** How many framing questions stand before the added ones: all but the closing one. */
const BEGINNING_COUNT = PLACES.length - 1

/** The name of a text in the draft of the framing questions. */
const textKey = (place: number, part: 'question' | 'answer') => `${place}/${part}`

/** Each text of the framing questions by itself, because a colleague may write another one of them. */
function textsOf(framing: Framing) {
  const texts: Record<string, string> = {}
  for (const [place, { question, answer = '' }] of Object.entries(framing)) {
    texts[textKey(Number(place), 'question')] = question
    texts[textKey(Number(place), 'answer')] = answer
  }
  return texts
}

/** A framing question as the officer reads it. */
const questionText = (question: string) =>
  partsOf(questionSentence(question))
    .map((part) => part.text)
    .join('')

/** Gives questions without words an empty text, so that the others keep their places. */
const withTexts = (questions: Partial<InquiryQuestion>[]): Question[] =>
  questions.map((one) => ({ ...one, question: one.question ?? '' }))

const isSameText = (one: Question, other: Question | undefined) =>
  one.question === other?.question && (one.answer ?? '') === (other.answer ?? '')

/**
 * The questions of one inquiry. `saveFraming()` stores what is typed into the framing questions, `save()` a question
 * that an officer has added, and `saveOrder()` the order of the added ones. Each save waits for the one before it.
 */
export function useInquiry(id: string) {
  const state = ref<'loading' | 'ready' | 'empty' | 'failed'>('loading')
  const framing = ref<Framing>({})
  /** The framing questions without the officer's changes: as they are stored, or as they are proposed. */
  let unchangedFraming: Framing = {}
  /** The questions that officers added. They stand between the framing questions. */
  const added = shallowRef<Question[]>([])
  /** The signature of the person who was asked. Changes remove it, so the officer is asked before. */
  let signature = ''
  /** The signature that the officer agreed to lose. */
  let givenUpSignature = ''

  const editable = computed(() => state.value === 'ready' && mayEditDocument('inquiry', id))
  const draftFields = computed({
    get: () => textsOf(framing.value),
    // `useDraft` writes here, also after it has merged a colleague's texts. The ids come from `unchangedFraming`,
    // because a draft has only the texts.
    set(texts) {
      const next: Framing = {}
      for (const place of PLACES)
        next[place] = {
          ...unchangedFraming[place],
          question: texts[textKey(place, 'question')],
          answer: texts[textKey(place, 'answer')],
        }
      framing.value = next
    },
  })
  const draft = useDraft(() => (editable.value ? `inquiryFraming/${id}` : undefined), draftFields, {
    shared: () =>
      PLACES.flatMap((place) => [
        // A question isn't `multiline`: if two officers filled its gap, their texts would be joined, and the question
        // would stand there twice. So the second officer is asked whether his text replaces the other one.
        { key: textKey(place, 'question'), label: '问', shown: questionText },
        { key: textKey(place, 'answer'), label: '答', kind: 'multiline' },
      ]),
  })

  const readInquiry = () => proofInquiryApi.detail({ id, gpId: caseReference().gpId })
  const readQuestions = () => mapReply(readInquiry(), ({ questionDTOList }) => withTexts(questionDTOList))

  async function load() {
    const reply = await readInquiry()
    if (!ok(reply)) {
      state.value = 'failed'
      return tipFailure(reply, '查询失败')
    }
    const { questionDTOList: stored, lawUnit, litigantSign } = reply.data
    signature = litigantSign ?? ''
    // Who may only read sees no proposed questions: nobody asked them.
    if (!stored.length && !mayEditDocument('inquiry', id)) {
      state.value = 'empty'
      return
    }
    const caseName = currentInvestigation()?.lawName ?? ''
    setUnchangedFramingAndAdded(stored.length ? withTexts(stored) : newFramingQuestions(lawUnit, caseName))
    framing.value = { ...unchangedFraming }
    state.value = 'ready'
  }

  /**
   * Returns a function that creates questions. If the back end's reply is lost, saving again doesn't create a second
   * question.
   */
  const newCreator = () =>
    creatorWithoutDoubles(proofInquiryApi.saveQuestion, ({ data }) => ({ id: data.id }))
  let create = newCreator()

  /**
   * Shows the added questions of a whole inquiry: they follow the first three, and the closing one is always the last.
   */
  function showAdded(questions: Question[]) {
    added.value = questions.slice(BEGINNING_COUNT, -1)
    // After a lost reply, `create` takes the next question for a corrected version of the one that was sent. But this
    // list is up to date, and shows the earlier question if it was stored. So what the officer adds from here on is
    // another question, and needs a new `create`.
    create = newCreator()
  }

  /**
   * Notes the framing questions as they are stored or proposed, and shows the added ones. What the officer has typed
   * into `framing` stays.
   */
  function setUnchangedFramingAndAdded(questions: Question[]) {
    const beginning = questions.slice(0, BEGINNING_COUNT)
    const closing = questions.at(-1)!
    unchangedFraming = { ...beginning, [CLOSING_INDEX]: closing }
    showAdded(questions)
  }

  /** Reads the added questions again: a colleague may have written on. */
  async function refresh() {
    const reply = await readQuestions()
    if (ok(reply) && reply.data.length) showAdded(reply.data)
    return reply
  }

  /** Sends a change. The signature stands under the former words, so it is taken off first. */
  async function sendChange<A>(send: () => Promise<Reply<A>>): Promise<Reply<A>> {
    if (signature && !(await withdrawSignatures('inquiry', id))) return { officerKnows: true }
    signature = ''
    givenUpSignature = ''
    return send()
  }

  const isEdited = (place: number) => !isSameText(framing.value[place], unchangedFraming[place])
  const hasFramingToSave = () =>
    draft.lastSaveMayBeStored() || Object.keys(framing.value).some((place) => isEdited(Number(place)))

  const sendFraming = () =>
    draft.save({
      // The questions are saved whenever the officer leaves a field, so no loading box stops him from typing on.
      isAutomatic: true,
      read: readQuestions,
      toFormFields(stored) {
        // This runs before `send()`, which therefore sends only what differs from the questions as they are stored now.
        if (stored.length) setUnchangedFramingAndAdded(stored)
        return textsOf(unchangedFraming)
      },
      /** Sends all four at first, so that the record never holds only some of them, and later what was changed. */
      async send() {
        const changed = Object.entries(framing.value).filter(
          ([place, question]) => !question.id || isEdited(Number(place)),
        )
        // If `send()` returns nothing, `draft.save()` takes everything as stored already.
        if (!changed.length) return
        const toSend = changed.map(([, { id: questionId, question, answer }]) => ({
          ...(questionId && { id: questionId }),
          gpProofInquiryId: id,
          question,
          answer,
        }))
        const reply = await sendChange(() => proofInquiryApi.saveQuestions(toSend))
        if (!ok(reply)) return reply
        changed.forEach(([place, sent], index) => {
          const storedId = reply.data[index].id
          unchangedFraming = { ...unchangedFraming, [place]: { ...sent, id: storedId } }
          // The officer may have typed on: of his question only the id is new.
          const current = framing.value[Number(place)]
          framing.value = { ...framing.value, [place]: { ...current, id: storedId } }
        })
        return reply
      },
    })

  /** Each save waits for the one before it. */
  const inTurn = createQueue()

  /**
   * Saves what was typed into the framing questions. True: all of it is stored. False: it isn't, and the officer knows
   * why. Undefined: a colleague's words were added to his, and he is to read them before he saves again.
   */
  const saveFraming = withoutDoubleSaves(
    async () => (hasFramingToSave() ? sendFraming() : true),
    // Two calls save once if nothing was typed in between. Each change makes a new `framing.value`.
    () => framing.value,
    inTurn,
  )

  /** Saves added questions by `send()`, and puts them into the list with the ids and numbers from the back end. */
  const saveAdded = (questions: Question[], send: () => Promise<Reply<SavedQuestion[]>>, failure: string) =>
    inTurn(async () => {
      // Added questions stand between the framing questions, so these have to be stored first.
      const isFramingStored = !!framing.value[0].id
      if (!isFramingStored && !(await sendFraming())) return false
      const reply = await sendChange(send)
      if (!ok(reply)) {
        tipFailure(reply, failure)
        return false
      }
      const byId = new Map(added.value.map((one) => [one.id, one]))
      for (const [index, question] of questions.entries()) {
        const { id: storedId, orderNo } = reply.data[index]
        byId.set(storedId, { ...byId.get(storedId), ...question, id: storedId, orderNo })
      }
      added.value = [...byId.values()].sort((a, b) => (a.orderNo ?? 0) - (b.orderNo ?? 0))
      return true
    })

  /**
   * Asks before the first change, if the inquiry is signed. If the officer wants to keep the signature, what he has
   * typed into the framing questions is undone.
   */
  async function askBeforeChange() {
    const mayChange = !signature || signature === givenUpSignature
    const agrees = mayChange || (await mayChangeSigned(signature))
    if (agrees) givenUpSignature = signature
    else framing.value = { ...unchangedFraming }
    return agrees
  }

  /** Saves several added questions at once. */
  function saveSeveral(questions: Question[], failure: string) {
    // Prepared answers aren't sent: the back end takes them from the template that the question came from.
    const toSend = questions.map(({ answerList: _, ...one }) => ({ ...one, gpProofInquiryId: id }))
    return saveAdded(questions, () => proofInquiryApi.saveQuestions(toSend), failure)
  }

  /**
   * Stores the order into which the page has moved the questions in `added`. The page lets the officer move them only
   * when no other save is under way.
   */
  async function saveOrder() {
    const idsInOrder = added.value.map((one) => one.id)
    // The texts are sent with the order, so they are read again: a colleague may have written on.
    const reply = await refresh()
    if (!ok(reply)) {
      tipFailure(reply, '排序失败')
      return false
    }
    /** A question that a colleague added meanwhile comes last. */
    const indexOf = ({ id }: Question) =>
      idsInOrder.includes(id) ? idsInOrder.indexOf(id) : idsInOrder.length
    added.value = [...added.value].sort((a, b) => indexOf(a) - indexOf(b))
    // Numbers begin at 1, and the first framing questions stand before the added ones.
    const numbered = added.value.map(({ id, question, answer }, i) => ({
      id,
      question,
      answer,
      orderNo: BEGINNING_COUNT + 1 + i,
    }))
    return saveSeveral(numbered, '排序失败')
  }

  load()

  return proxyRefs({
    state,
    editable,
    framing,
    added,
    load,
    hasFramingToSave,
    write(place: number, change: Partial<Question>) {
      framing.value = { ...framing.value, [place]: { ...framing.value[place], ...change } }
    },
    saveFraming,
    refresh: () => inTurn(refresh),
    askBeforeChange,
    /** Saves one added question; without an id it is a new one. */
    save({ id: questionId, question, answer = '' }: Question) {
      const toSend = { ...(questionId && { id: questionId }), gpProofInquiryId: id, question, answer }
      const send = () => (questionId ? proofInquiryApi.saveQuestion(toSend) : create(toSend))
      return saveAdded([toSend], () => mapReply(send(), (one) => [one]), '保存失败')
    },
    saveSeveral,
    saveOrder,
    /**
     * Deletes added questions on the back end. They stay in the list until the caller knows that this succeeded, and
     * calls `dropFromList()`.
     */
    remove: (ids: string[]) => sendChange(() => proofInquiryApi.deleteQuestions({ ids: ids.join() })),
    /** Takes deleted questions out of the list. */
    dropFromList(ids: string[]) {
      added.value = added.value.filter((one) => !ids.includes(one.id!))
    },
  })
}

export type Inquiry = ReturnType<typeof useInquiry>

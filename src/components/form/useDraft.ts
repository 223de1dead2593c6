import { nextTick, onScopeDispose, toValue, watch, type MaybeRefOrGetter, type Ref } from 'vue'
import { ok, type Envelope, type Reply } from '@/api/operation'
import { ask, askUnlessBack } from '@/components/dialog/prompts'
import { draftStorage } from '@/services/drafts'
import { tipFailure } from '@/services/operations'
import { tip, withLoading } from '@/utils/tipTool'
import { comparable, mergeChanges, type SharedField } from './bothChanges'
import { shownText, type AnyField } from './fields'

/** How long after a change the draft is written to the device, in milliseconds. */
const WRITE_DELAY = 500

interface Options<R extends object> {
  /** Fields that never reach the device. */
  secret?: (keyof R & string)[]
  /**
   * Fields that are kept together with the officer's changes, although he didn't change them himself. After
   * `keepEvenIfUnchanged()` they are kept even without a change of his.
   */
  alsoKept?: () => Partial<R>
  /**
   * Answers the fields into which a colleague may write meanwhile, or undefined for a new record, which nobody else
   * has. Drafts that never need merging have no such function (`useDraftWithoutMerging`).
   */
  shared: (() => SharedField<R>[] | undefined) | undefined
  /**
   * Runs when the officer goes on with a draft, with the fields that it held. A form can warn him here, for example of
   * an old date. It doesn't run if a colleague's words were merged into the draft: then he is asked to check these.
   */
  onRestored?: (restored: Partial<R>) => unknown
}

interface Saving<R, S> {
  /** Reads the record as it is stored by now; `undefined` for a new one. */
  read: (() => Promise<Reply<S>>) | undefined
  /** The stored record as the form would show it; undefined if it holds nothing of a colleague's. */
  toFormFields: (stored: S) => R | undefined
  /**
   * Sends what the form says by now, unless the record says all of it already. If it answers nothing, all of it counts
   * as stored.
   */
  send: (stored?: S) => Promise<Envelope | void>
  /** The message for a failure that brings none of its own. */
  failure?: string
  /**
   * The form saves by itself, whenever the officer leaves a field. So there is no loading box, and he can type on. If
   * he chooses to keep a colleague's words, the form takes them over, and his other changes are sent.
   */
  isAutomatic?: boolean
}

/**
 * Each field as JSON, so that changed fields are found by comparing texts. Blanks around a text are left out: a form
 * takes them off when the officer leaves the field, and that is no change of his.
 */
function textsOf(record: object) {
  const texts: Record<string, string> = {}
  for (const [field, value] of Object.entries(record)) texts[field] = comparable(value)
  return texts
}

let restoreQuestion: Promise<boolean> | undefined

/** Asks whether the officer goes on with his restored draft. Several forms of one page ask only once. */
const wantsToGoOn = () =>
  (restoreQuestion ??= askUnlessBack({
    title: '已恢复上次未提交的内容',
    cancel: '放弃',
    confirm: '继续填写',
  })
    // The back key counts as "继续填写": it must not throw the draft away.
    .then((answer) => answer ?? true)
    .finally(() => (restoreQuestion = undefined)))

const replacementQuestion = (message: string[]) => ({
  title: '保存后，同事填写的以下内容将被替换',
  message,
  confirm: '继续保存',
})

/** Shows what a colleague wrote, and asks whether the officer's own text may replace it. */
export const mayReplace = (message: string[]) => ask(replacementQuestion(message))

/**
 * Asks the same for a form that saves by itself. False: the colleague's text is to stay, and not the officer's own.
 * Undefined: he went back without deciding.
 */
const keepsOwnText = (message: string[]) =>
  askUnlessBack({ ...replacementQuestion(message), cancel: '保留同事的内容' })

const tellMerged = () => tip('他人已修改此内容，请核对后再保存')

/**
 * Keeps what the officer changes in a form on the device, over the back key, a reload, a lost login and the end of the
 * app, until it is sent, thrown away, or somebody signs out on this phone. Apart from `alsoKept`, only his changes are
 * kept, so that they never bring back what others have changed in the record since.
 *
 * `name` stays undefined until the record is loaded, and nothing is kept before that. Two officers may write into one
 * record: the form names its fields in `shared` and sends them by `save()`, so that the officer sees what a colleague
 * wrote before he replaces it. A form that never gives a `name` keeps nothing on the device, but shows the officer what
 * a colleague wrote all the same. Such a form says by `countAsUnchanged()` what it showed at first.
 */
export function useDraft<R extends object>(
  name: MaybeRefOrGetter<string | undefined>,
  record: Ref<R>,
  { secret = [], alsoKept = () => ({}), shared, onRestored }: Options<R>,
) {
  let draft: ReturnType<typeof draftStorage> | undefined
  /** The fields, as JSON, as the officer saw them before he typed. What differs from them is his change. */
  let baseline: Record<string, string> = {}
  /**
   * The fields, as JSON, that were sent last; empty once a save has succeeded. If only the answer was lost, the record
   * holds them already.
   */
  let lastSent: Record<string, string> = {}
  /**
   * The fields in which the record has a colleague's words that the form doesn't show, because the officer hasn't decided
   * about them yet.
   */
  let undecided: string[] = []
  /** Set while a change waits to be written to the device. */
  let timer: ReturnType<typeof setTimeout> | undefined
  /**
   * The draft is kept even if the officer has changed no field, as when a photo belongs to it. That holds only if
   * `alsoKept` answers fields, because a draft without any is removed.
   */
  let isKeptEvenIfUnchanged = false

  /** From here on, the officer's changes are what differs from this record. He has seen all that it says. */
  function setBaseline(seen: R) {
    baseline = textsOf(seen)
    undecided = []
  }

  function changedFields(fields: object) {
    const texts = textsOf(fields)
    const changed: Record<string, unknown> = {}
    for (const [field, value] of Object.entries(fields)) {
      const isSecret = secret.includes(field as keyof R & string)
      if (!isSecret && texts[field] !== baseline[field]) changed[field] = value
    }
    return changed
  }

  function writeIfPending() {
    if (timer !== undefined) write()
  }

  function write() {
    clearTimeout(timer)
    timer = undefined
    const typed = changedFields(record.value)
    /** What the officer saw in these fields before he typed. A merge with a colleague's changes needs it. */
    const before: Record<string, unknown> = {}
    const sent: Record<string, string> = {}
    for (const field of Object.keys(typed)) {
      before[field] = JSON.parse(baseline[field] ?? 'null')
      if (field in lastSent) sent[field] = lastSent[field]
    }
    const isNeeded = isKeptEvenIfUnchanged || Object.keys(typed).length > 0
    const forMerging = shared && { baseline: before, lastSent: sent }
    // A draft without fields is removed from the device.
    draft?.write(isNeeded ? { ...alsoKept(), ...typed } : {}, forMerging)
  }

  /**
   * Puts what a colleague has saved into the form, beside what the officer typed. Answers the fields that now hold the
   * words of both (`merged`), and those in which the officer's value replaces the colleague's (`conflicts`).
   */
  function mergeIntoForm(theirs: R) {
    const theirTexts = textsOf(theirs)
    const formerTexts = baseline
    /** The record from which both officers started. What differs from it in `theirs` counts as a colleague's change. */
    const before: Record<string, unknown> = {}
    for (const field of Object.keys(formerTexts)) {
      // If the answer to the last save was lost, the stored record may hold what this officer sent. That is no
      // colleague's change.
      const holdsWhatWasSent = field in lastSent && lastSent[field] === theirTexts[field]
      const text = holdsWhatWasSent ? lastSent[field] : formerTexts[field]
      // A field that is undefined has no JSON.
      before[field] = text === undefined ? undefined : (JSON.parse(text) as unknown)
    }
    const merge = mergeChanges(record.value, before as R, theirs, shared?.())
    record.value = merge.record
    baseline = { ...theirTexts }
    // In these fields the officer hasn't seen yet what his colleague wrote. So `baseline` keeps the former text there,
    // and the next save asks him before it replaces the colleague's.
    for (const { key } of merge.conflicts) baseline[key] = formerTexts[key]
    undecided = merge.conflicts.map(({ key }) => key)
    // Where `theirs` says something new, `baseline` knows it. If the record says later what was last sent, a colleague has
    // written that. The other fields may have been read before the last save was stored, so they stay in `lastSent`.
    for (const field of Object.keys(lastSent))
      if (theirTexts[field] !== formerTexts[field]) delete lastSent[field]
    return merge
  }

  /** Replaces the officer's text in these fields by the colleague's. */
  function takeOver(fields: { key: string }[], theirs: R) {
    const values: Record<string, unknown> = {}
    for (const { key } of fields) values[key] = theirs[key as keyof R]
    record.value = { ...record.value, ...values }
  }

  /** Puts the fields of the draft into the form, and asks the officer whether he goes on with them. */
  async function restore(draftName: string) {
    const ownDraft = draftStorage(draftName)
    draft = ownDraft
    setBaseline(record.value)
    const draftedFields = ownDraft.read()
    // If a new record was sent and no answer came, the phone keeps a copy of it (`unanswered` in `drafts.ts`), so that
    // the next save changes that record instead of creating a second one. That is right only as long as the draft of
    // the record is there. Without one, the officer now begins another new record, and saving it would change the
    // earlier one. So the copy is removed.
    if (!draftedFields) ownDraft.remove()
    const restored = changedFields(draftedFields ?? {}) as Partial<R>
    if (!Object.keys(restored).length) return

    const loaded = { ...record.value }
    record.value = { ...loaded, ...restored }
    let isMerged = false
    if (shared?.()) {
      // A colleague may have saved since the officer typed. So `baseline` gets back what the officer saw in the drafted
      // fields when he typed, and `loaded` is merged as the colleague's version.
      baseline = { ...baseline, ...textsOf(ownDraft.readBaseline()) }
      // A sheet that opens again on the same page may show words older than those that were sent. Then `lastSent` still
      // knows these, and the device perhaps not yet.
      lastSent = { ...ownDraft.readLastSent(), ...lastSent }
      isMerged = mergeIntoForm(loaded).merged.length > 0
    }

    if (await wantsToGoOn()) {
      if (isMerged) tellMerged()
      else onRestored?.(restored)
      return
    }
    ownDraft.remove()
    // While he was asked, the form may have gone on to another record.
    if (draft !== ownDraft) return
    record.value = loaded
    setBaseline(loaded)
  }

  /** The name of the draft that was restored last. While a form is being loaded again, `name` is undefined. */
  let lastName: string | undefined
  watch(
    () => toValue(name),
    (draftName) => {
      // What was typed last belongs to the former name.
      writeIfPending()
      draft = undefined
      if (!draftName) return
      // What was sent for another record says nothing about this one.
      if (draftName !== lastName) lastSent = {}
      lastName = draftName
      restore(draftName)
    },
    // At once ("sync"), because a sheet ends one draft, fills its form and begins the next draft without a pause.
    { immediate: true, flush: 'sync' },
  )
  const writeSoon = () => (timer ??= setTimeout(writeIfPending, WRITE_DELAY))
  watch(record, writeSoon, { deep: true })

  // The camera covers the app, and Android may end it there.
  document.addEventListener('visibilitychange', writeIfPending)
  onScopeDispose(() => {
    document.removeEventListener('visibilitychange', writeIfPending)
    writeIfPending()
  })

  /**
   * Merges what a colleague has saved with the officer's changes, and answers whether the form may be sent. Undefined:
   * a field now holds the words of both, or the colleague's, and he is to read them first. False: he was asked whether
   * his text may replace a colleague's, and hasn't agreed.
   */
  async function mergeAndAsk(theirs: R, isAutomatic: boolean) {
    const undecidedBefore = undecided
    const textsBefore = textsOf(record.value)
    const { merged, conflicts } = mergeIntoForm(theirs)
    const textsNow = textsOf(record.value)
    // The officer has taken back his own words instead of deciding about the colleague's, which the form now shows.
    const showsTheirs = undecidedBefore.some((key) => textsNow[key] !== textsBefore[key])
    if (merged.length || showsTheirs) {
      tellMerged()
      return undefined
    }
    const replaced = conflicts.map((field) => `${field.label}：${shownText(field as AnyField<R>, theirs)}`)
    if (replaced.length && isAutomatic) {
      const keepsOwn = await keepsOwnText(replaced)
      // He has decided nothing, so he is asked again at the next save.
      if (keepsOwn === undefined) return false
      if (!keepsOwn) takeOver(conflicts, theirs)
    } else if (replaced.length && !(await mayReplace(replaced))) return false
    // He has decided about the colleague's words, so he isn't asked about them again.
    setBaseline(theirs)
    return true
  }

  /** Forgets the draft: what stands in the form is saved, or not wanted. From here on it counts as unchanged. */
  async function drop() {
    clearTimeout(timer)
    timer = undefined
    isKeptEvenIfUnchanged = false
    lastSent = {}
    draft?.remove()
    // Many forms are emptied right after this call, and that is no change by the officer.
    await nextTick()
    setBaseline(record.value)
  }

  return {
    /** From now on these values don't count as the officer's changes. The form itself stays as it is. */
    countAsUnchanged(fields: Partial<R>) {
      baseline = { ...baseline, ...textsOf(fields) }
      undecided = undecided.filter((key) => !(key in fields))
    },
    /** The fields that the officer changed, without the `secret` ones. */
    changes: () => changedFields(record.value) as Partial<R>,
    /**
     * Whether the record may say something else than the form, even if the officer has taken his change back: the last
     * save may have lost only its answer, or it has stopped at a colleague's words. Then the next save has to compare
     * the two.
     */
    lastSaveMayBeStored: () => undecided.length > 0 || Object.keys(lastSent).length > 0,
    /** Keeps the draft even if the officer has changed no field, provided that `alsoKept` answers fields. */
    keepEvenIfUnchanged() {
      isKeptEvenIfUnchanged = true
      writeSoon()
    },
    /**
     * Sends the officer's changes. True: they are stored now. False: the save failed or got no answer, which he has
     * been told, or he hasn't agreed to replace what a colleague wrote. Undefined: he is to read first what a
     * colleague wrote.
     */
    async save<S>({ read, toFormFields, send, failure = '保存失败', isAutomatic = false }: Saving<R, S>) {
      const ownDraft = draft
      const wait = <T>(work: () => Promise<T>) => (isAutomatic ? work() : withLoading(work))

      const storedReply = read && (await wait(read))
      if (storedReply && !ok(storedReply)) {
        tipFailure(storedReply, failure)
        return false
      }
      const theirs = storedReply && toFormFields(storedReply.data)
      const maySend = theirs ? await mergeAndAsk(theirs, isAutomatic) : true
      if (!maySend) return maySend

      // Noted before the answer comes, because the officer may type on until then.
      const sent = textsOf(record.value)
      lastSent = sent
      const reply = await wait(() => send(storedReply?.data))
      if (reply && !ok(reply)) {
        tipFailure(reply, failure)
        return false
      }
      lastSent = {}

      if (draft === ownDraft) {
        // What was sent is no change any more; what he typed since then still is.
        baseline = { ...baseline, ...sent }
        isKeptEvenIfUnchanged = false
        write()
      } else {
        // The form shows another record: the draft of the saved one isn't needed any more.
        ownDraft?.remove()
      }
      return true
    },
    drop,
  }
}

/**
 * A draft of what no colleague writes into, or where something else protects the colleague's changes: the back end
 * refuses to overwrite a newer record, or the form itself reads the record again.
 */
export const useDraftWithoutMerging = <R extends object>(
  name: MaybeRefOrGetter<string | undefined>,
  record: Ref<R>,
  options: Omit<Options<R>, 'shared'> = {},
) => useDraft(name, record, { ...options, shared: undefined })

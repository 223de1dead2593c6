import { nextTick, onScopeDispose, toValue, watch, type MaybeRefOrGetter, type Ref } from 'vue'
import { ok, type Envelope, type Reply } from '@/api/operation'
import { ask } from '@/components/dialog/prompts'
import { draftStorage } from '@/services/drafts'
import { tipFailure } from '@/services/operations'
import { tip, withLoading } from '@/utils/tipTool'
import { mergeChanges, type SharedField } from './bothChanges'
import { shownText, type AnyField } from './fields'

const PAUSE = 500

interface Options<R extends object> {
  /** Fields that never reach the device. */
  secret?: (keyof R & string)[]
  /** Kept with whatever changes, though nobody changed it; `held`: something else belongs to the draft. */
  alsoKept?: (held: boolean) => Partial<R>
  /** What a colleague may write into the stored record meanwhile; nothing of a new one. */
  shared: (() => SharedField<R>[] | undefined) | undefined
  /** Runs when the officer goes on with what was kept. */
  onRestored?: (kept: Partial<R>) => unknown
}

interface Saving<R, S> {
  /** The record as it is stored by now; `undefined` for a new one. */
  read: (() => Promise<Reply<S>>) | undefined
  /** The same as the form would show it; nothing while it says nothing of that yet. */
  shownAs: (stored: S) => R | undefined
  /** Sends what the form says by now; answers nothing where the record says it already. */
  send: (stored?: S) => Promise<Envelope | void>
  failure?: string
  /** The officer types on meanwhile. */
  quietly?: boolean
}

/** Fields as texts, to see which of them changed. */
function textsOf(record: object) {
  return Object.fromEntries(Object.entries(record).map(([key, value]) => [key, JSON.stringify(value)]))
}

let asked: Promise<boolean> | undefined

/** Several forms of one page are asked about together. */
const goesOn = () =>
  (asked ??= ask({
    title: '已恢复上次未提交的内容',
    cancel: '放弃',
    confirm: '继续填写',
    back: true,
  }).finally(() => (asked = undefined)))

/** Names what a colleague wrote before the officer's own takes its place. */
export const mayReplace = (message: string[]) =>
  ask({ title: '保存后，同事填写的以下内容将被替换', message, confirm: '继续保存' })

const tellTogether = () => tip('他人已修改此内容，请核对后再保存')

/**
 * Keeps what the officer changes in a form on the device, over the back key, a reload, a lost login and the
 * end of the app, until it is sent, thrown away, or he signs out. Only his changes are kept, so that they
 * never bring back what others have changed in the record since.
 *
 * A record that is still to be loaded gets its name with it: nothing is kept under no name. Two officers may write
 * into one record: the form names its fields in `shared` and sends them by `save`, so that what a colleague wrote
 * is seen before it is replaced.
 */
export function useDraft<R extends object>(
  name: MaybeRefOrGetter<string | undefined>,
  record: Ref<R>,
  { secret = [], alsoKept: begunWith = () => ({}), shared, onRestored: takenUp }: Options<R>,
) {
  let draft: ReturnType<typeof draftStorage> | undefined
  /** What the officer saw in each field before he typed. */
  let begun: Record<string, string> = {}
  /** What went last: where its answer was lost, the officer's own words stand in the record. */
  let gone: Record<string, string> = {}
  let timer: ReturnType<typeof setTimeout> | undefined
  /** Something else than its fields belongs to it. */
  let held = false

  function changes(fields: object, since: Record<string, string>) {
    const texts = textsOf(fields)
    const changed = ([key]: [string, unknown]) =>
      texts[key] !== since[key] && !secret.includes(key as keyof R & string)
    return Object.fromEntries(Object.entries(fields).filter(changed))
  }

  /** What was typed last may still wait to be kept. */
  function keep() {
    if (timer !== undefined) write()
  }

  function write() {
    clearTimeout(timer)
    timer = undefined
    const typed = changes(record.value, begun)
    const before = Object.keys(typed).map((key) => [key, JSON.parse(begun[key] ?? 'null') as unknown])
    draft?.write(
      held || before.length ? { ...begunWith(held), ...typed } : {},
      shared && Object.fromEntries(before),
    )
  }

  /** Puts what a colleague has saved beside what the officer typed. */
  function join(theirs: R) {
    const stored = textsOf(theirs)
    const seen = Object.entries(begun).map(([key, text]) => [
      key,
      gone[key] === stored[key] ? gone[key] : text,
    ])
    const before = seen.map(([key, text]) => [key, text && (JSON.parse(text) as unknown)])
    const both = mergeChanges(record.value, Object.fromEntries(before) as R, theirs, shared?.())
    // Where there is no room for both, he hasn't seen the other's words yet.
    const unseen = both.conflicts.map(({ key }) => [key, begun[key]])
    record.value = both.record
    begun = { ...stored, ...(Object.fromEntries(unseen) as typeof begun) }
    return both
  }

  async function begin(form: string) {
    const own = (draft = draftStorage(form))
    begun = textsOf(record.value)
    const kept = changes(own.read() ?? {}, begun) as Partial<R>
    if (!Object.keys(kept).length) return
    const fresh = { ...record.value }
    record.value = { ...fresh, ...kept }
    const isShared = !!shared?.()
    if (isShared) begun = { ...begun, ...textsOf(own.readBaseline()) }
    const both = isShared && join(fresh)
    if (await goesOn()) {
      if (both && both.merged.length) tellTogether()
      else takenUp?.(kept)
      return
    }
    own.write({})
    if (draft !== own) return
    record.value = fresh
    begun = textsOf(fresh)
  }

  watch(
    () => toValue(name),
    (form) => {
      keep()
      draft = undefined
      if (form) begin(form)
    },
    { immediate: true, flush: 'sync' },
  )
  const keepSoon = () => (timer ??= setTimeout(keep, PAUSE))
  watch(record, keepSoon, { deep: true })

  // The camera covers the app, and Android may end it there.
  document.addEventListener('visibilitychange', keep)
  onScopeDispose(() => {
    document.removeEventListener('visibilitychange', keep)
    keep()
  })

  /**
   * Whether the officer's changes can be sent into the record as it is stored by now. Where a colleague has
   * written the same text, he reads both first, or agrees to replace the other's.
   */
  async function meets(theirs: R) {
    const { merged, conflicts } = join(theirs)
    if (merged.length) {
      tellTogether()
      return false
    }
    const written = conflicts.map((field) => `${field.label}：${shownText(field as AnyField<R>, theirs)}`)
    if (conflicts.length && !(await mayReplace(written))) return false
    begun = textsOf(theirs)
    return true
  }

  /** What stands in the form is safe, or not wanted: from here on it counts as unchanged. */
  async function drop() {
    clearTimeout(timer)
    timer = undefined
    held = false
    gone = {}
    draft?.write({})
    // Many forms are emptied next.
    await nextTick()
    begun = textsOf(record.value)
  }

  return {
    /** The form fills them in by itself: nobody changed them. */
    propose: (fields: Partial<R>) => void (begun = { ...begun, ...textsOf(fields) }),
    /** What the officer changed. */
    changes: () => changes(record.value, begun) as Partial<R>,
    isKeptAnyway: () => held,
    /** It is kept even if nobody has changed a field. */
    keepAnyway() {
      held = true
      keepSoon()
    },
    /**
     * Whether what the officer wrote is stored now; if not, he knows why. Nothing while he is to read first what a
     * colleague wrote.
     */
    async save<S>({ read, shownAs, send, failure = '保存失败', quietly }: Saving<R, S>) {
      const own = draft
      const wait = <T>(work: () => Promise<T>) => (quietly ? work() : withLoading(work))
      const now = read && (await wait(read))
      if (now && !ok(now)) {
        tipFailure(now, failure)
        return false
      }
      const theirs = now && shownAs(now.data)
      if (theirs && !(await meets(theirs))) return undefined
      const sending = wait(() => send(now?.data))
      const sent = (gone = textsOf(record.value))
      const reply = await sending
      if (reply && !ok(reply)) {
        tipFailure(reply, failure)
        return false
      }
      gone = {}
      // Who closed the form meanwhile isn't offered again what is stored.
      if (draft !== own) own?.write({})
      else {
        // What he typed meanwhile is still to be sent.
        begun = { ...begun, ...sent }
        held = false
        write()
      }
      return true
    },
    drop,
  }
}

/** The same for what nobody else writes into, or where the back end refuses who has seen an older record. */
export const useOwnDraft = <R extends object>(
  name: MaybeRefOrGetter<string | undefined>,
  record: Ref<R>,
  options: Omit<Options<R>, 'shared'> = {},
) => useDraft(name, record, { ...options, shared: undefined })

import { nextTick, onScopeDispose, toValue, watch, type MaybeRefOrGetter, type Ref } from 'vue'
import { ask } from '@/components/dialog/prompts'
import { draftOf } from '@/services/drafts'

const PAUSE = 500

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

/**
 * Keeps what the officer changes in a form on the device, over the back key, a reload, a lost login and the
 * end of the app, until it is sent, thrown away, or he signs out. Only his changes are kept, so that they
 * never bring back what others have changed in the record since.
 *
 * A record that is still to be loaded gets its name with it: nothing is kept under no name. Fields in
 * `secret` never reach the device; those in `begunWith` are kept with whatever changes, though nobody changed them.
 * `joined` puts his changes into a record that others have changed since he began; without it his fields hold.
 */
export function useDraft<R extends object>(
  name: MaybeRefOrGetter<string | undefined>,
  record: Ref<R>,
  secret: (keyof R & string)[] = [],
  begunWith: () => Partial<R> = () => ({}),
  joined?: (mine: R, before: R, theirs: R) => R,
) {
  let draft: ReturnType<typeof draftOf> | undefined
  let begun: Record<string, string> = {}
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
    if (timer === undefined) return
    clearTimeout(timer)
    timer = undefined
    const typed = changes(record.value, begun)
    const before = Object.keys(typed).map((key) => [key, JSON.parse(begun[key] ?? 'null') as unknown])
    draft?.write(
      held || before.length ? { ...begunWith(), ...typed } : {},
      joined && Object.fromEntries(before),
    )
  }

  async function begin(form: string) {
    const own = (draft = draftOf(form))
    begun = textsOf(record.value)
    const kept = changes(own.read() ?? {}, begun) as Partial<R>
    if (!Object.keys(kept).length) return
    const fresh = { ...record.value }
    const mine = { ...fresh, ...kept }
    record.value = joined?.(mine, { ...fresh, ...own.before() }, fresh) ?? mine
    if (await goesOn()) return
    own.write({})
    if (draft === own) record.value = fresh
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

  return {
    /** The form fills them in by itself: nobody changed them. */
    propose: (fields: Partial<R>) => void (begun = { ...begun, ...textsOf(fields) }),
    /** It is kept even if nobody has changed a field. */
    hold() {
      held = true
      keepSoon()
    },
    /** What stands in the form is safe: from here on it counts as unchanged. */
    async sent() {
      clearTimeout(timer)
      timer = undefined
      held = false
      draft?.write({})
      // Many forms are emptied next.
      await nextTick()
      begun = textsOf(record.value)
    },
  }
}

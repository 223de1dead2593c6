import dayjs from 'dayjs'
import { computed, proxyRefs, ref, shallowRef } from 'vue'
import { documentApi } from '@/api/case/documentApi'
import { ok } from '@/api/operation'
import { useDraft } from '@/components/form/useDraft'
import { hasSignature, kindOf, noSignatures, type DocumentKindName } from '@/rules/documentKinds'
import { creatorWithoutDoubles } from '@/services/creation'
import { draftStorage } from '@/services/drafts'
import { rememberLawParam } from '@/services/lawParams'
import { caseReference, mayEditDocument, caseReferenceFor, setCurrentDocument } from '@/services/openCase'
import { tipFailure } from '@/services/operations'
import { back, onResume, onShow, usePage } from '@/stack'
import { tip, withLoading, withLoadingIfSlow } from '@/utils/tipTool'
import { documentVersions, type RecordWithState, type SavedFields } from './documentVersions'
import { mayChangeDocument, sealStates, sealStateOf } from './mayChangeSigned'

interface Options<R> extends SavedFields<R> {
  /** Missing for a new one. */
  id?: string
  /** What a new document takes from its case. */
  begin: () => RecordWithState<R> | Promise<RecordWithState<R>>
  /** What a stored one still lacks, for the officer to save or not. */
  complete?: (record: Partial<R>) => Partial<R> | Promise<Partial<R>>
  /** Its time and place are still to come, as those of photos which nobody has taken yet. */
  hasNotBegun?: (record: Partial<R>) => boolean
  /** Whether it can be saved as it stands; the officer has been told why not. */
  maySave?: (record: Partial<R>) => Promise<boolean>
  /** What the unit writes into all its documents, by the codes under which it is remembered. */
  toRemember?: (record: Partial<R>) => Record<string, string | undefined>
  /** Runs after each save. */
  onSaved?: (record: Partial<R>) => unknown
  /** Runs when the back end has refused one, with its reason. */
  onRefused?: (code: string | undefined) => unknown
}

export type DocumentInHand<R extends object> = ReturnType<typeof useDocument<R>>

/**
 * One document of the case in hand, in its form. Wherever a back end keeps the rest, only what the officer
 * changed is sent, so that neither a signature nor a colleague's work is written over.
 */
export function useDocument<R extends object>(
  name: DocumentKindName,
  {
    id: given,
    begin,
    complete,
    hasNotBegun: untimed,
    maySave: ready,
    toRemember: remembers,
    onSaved: saved,
    onRefused: refused,
    ...form
  }: Options<R>,
) {
  const kind = kindOf(name)
  const api = documentApi<Record<string, unknown>>(name)

  const idIn = (answer: unknown) =>
    String(kind.savesToId ? answer : (answer as Record<string, unknown>)[kind.idField])

  const id = ref(given ?? '')
  const held = shallowRef<RecordWithState<R>>({})
  const versions = documentVersions(held, form, () => isSignedOrSealed.value)
  const record = computed({ get: () => held.value, set: versions.write })
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  /** How far the unit's seal on it is. */
  const seal = ref<number>()
  /** Another page writes into the document. */
  let stale = false
  /** What goes into other records with the document's next save. */
  const along: (() => unknown)[] = []

  /** As its list said; a back end may say it of the document itself. On his way the officer may take up others. */
  const mayBegin = mayEditDocument(name, given)
  const hasRight = () => Number(held.value.showUpdate ?? mayBegin) === 1

  /** Why it stays as it is, although the officer might change it. Its party can sign it all the same. */
  const whyFixed = computed(() => {
    if (seal.value === sealStates.running) return '文书审批中，不能修改'
    const { beLinkd, beLinkdStr } = record.value
    return beLinkd ? beLinkdStr || '其他文书已引用此内容，不能修改' : undefined
  })

  /** Somebody has signed or sealed what it says: who only looks at it finds nothing proposed. */
  const isSignedOrSealed = computed(() => hasSignature(kind, held.value) || seal.value === sealStates.sealed)

  /** What is typed before the document is here would be lost with its arrival. */
  const editable = computed(() => state.value === 'ready' && !whyFixed.value && hasRight())

  /** The case in which it was opened, whichever is in hand when it is saved. */
  const reference = caseReferenceFor(name)
  const { gpId, simpleProcedureId } = caseReference()
  /** The form and the page of its text are open together, and each keeps its own. */
  const page = usePage()
  const draftName = (of: string) => `${page.route}/${gpId}/${simpleProcedureId}/${of}`
  const isUntimed = (isHeld: boolean) => !isHeld && !!untimed?.(held.value)
  const tellDay = () => tip('时间和地点仍是上次填写时的，请核对')
  const draft = useDraft(() => (editable.value ? draftName(id.value) : undefined), held, {
    alsoKept: (isHeld) => (isUntimed(isHeld) ? {} : versions.begun()),
    shared: () => (id.value ? versions.shared() : undefined),
    onRestored: (kept) => versions.isOfAnotherDay(kept) && tellDay(),
  })
  const create = creatorWithoutDoubles(
    api.save,
    ({ data }) => ({ [kind.idField]: idIn(data) }),
    draftStorage(draftName('')).unanswered,
  )

  async function load() {
    if (!id.value) {
      versions.propose(await begin())
      state.value = 'ready'
      return
    }
    const [reply, sealed] = await Promise.all([
      api.detail({ id: id.value, gpId }),
      sealStateOf(name, id.value),
    ])
    seal.value = sealed
    if (ok(reply)) {
      versions.takeStored(reply.data)
      await draft.drop()
      if (complete && hasRight()) draft.propose(versions.propose(await complete(held.value)))
    } else tipFailure(reply, '查询失败')
    state.value = ok(reply) ? 'ready' : 'failed'
  }

  const isChanged = () => !!Object.keys(versions.changes()).length

  function send() {
    const known = versions.stored()
    return (id.value ? api.save : create)({
      ...reference,
      ...(kind.savedWhole ? versions.written() : versions.changes()),
      // They stood under other words, and a back end keeps what isn't sent.
      ...(hasSignature(kind, known) && noSignatures(kind)),
      [kind.idField]: id.value,
      status: 2,
      updateTime: known.updateTime,
    })
  }

  async function takeAnswer(answer: unknown) {
    remember()
    id.value ||= idIn(answer)
    page.setId(id.value)
    if (page.isOnTop()) setCurrentDocument(name, id.value, 1)
    // Only the id is sure to be answered.
    await load()
  }

  function finish() {
    saved?.(record.value)
    along.splice(0).forEach((run) => run())
  }

  function remember() {
    const before = remembers?.(versions.withProposals()) ?? {}
    for (const [code, text] of Object.entries(remembers?.(record.value) ?? {}))
      if (text !== before[code]) rememberLawParam(code, text)
  }

  let sending: Promise<boolean> | undefined
  /** What it bears is lost with a change, of which the officer may know nothing. */
  async function mayChange() {
    // The unit's desk may have sealed it while the form was open.
    seal.value = (await sealStateOf(name, id.value)) ?? seal.value
    return mayChangeDocument(name, versions.stored(), seal.value)
  }
  async function checkAndSend() {
    if (ready && !(await ready(record.value))) return false
    const isStored = !!id.value
    if (isStored && !isChanged()) return true
    let reply: Awaited<ReturnType<typeof send>> | undefined
    const isSaved = await draft.save({
      read: isStored ? () => api.detail({ id: id.value, gpId }) : undefined,
      shownAs: versions.takeNewer,
      async send() {
        // Only the answer of an earlier try was lost.
        if (isStored && !isChanged()) return
        if (isStored && !(await mayChange())) return { told: true }
        return (reply = await send())
      },
    })
    if (isSaved) {
      if (reply) await withLoading(takeAnswer(reply.data))
      finish()
    } else if (reply) await refused?.(reply.code)
    return !!isSaved
  }
  /** Two taps save once. */
  const keep = () => (sending ??= checkAndSend().finally(() => (sending = undefined)))

  /** The loading sign keeps fingers off the form meanwhile. */
  const reload = () => withLoading(load)

  const clock = () => dayjs().format('YYYY-MM-DD HH:mm:ss')
  let opened = clock()
  /** A form that stayed open until another day goes on as its draft would. */
  function readClock() {
    const [then, now] = [opened, clock()]
    if (then.slice(0, 10) === now.slice(0, 10)) return
    opened = now
    if (!editable.value) return
    const begunNow = versions.begunNow(then, now)
    if (isUntimed(draft.isKeptAnyway())) draft.propose(versions.propose({ ...begunNow, ...draft.changes() }))
    if (versions.isOfAnotherDay(held.value, begunNow)) tellDay()
  }

  withLoadingIfSlow(load())
  onShow(() => {
    readClock()
    if (stale) reload()
    stale = false
  })
  onResume(readClock)

  return proxyRefs({
    id,
    record,
    state,
    editable,
    whyFixed,
    isSignedOrSealed,
    reload,
    write: versions.write,
    /** A photo belongs to it, taken now; `time` is what the sheet says of that. */
    notePhotoTaken(time = '') {
      draft.keepAnyway()
      if (time && !clock().startsWith(time.slice(0, 10))) tellDay()
    },
    /** Where it is begun, as the form found out by itself, is no reason to keep a draft. */
    propose: (place: Partial<R>) => draft.propose(versions.propose(place, { isPlace: true })),
    /** The officer has settled something that concerns another record too. */
    runAfterSave: (run: () => unknown) => void along.push(run),
    /** Leaves what was typed; any other way out keeps it on the phone. */
    async cancel() {
      await draft.drop()
      back()
    },
    /** False too for who has gone back meanwhile: nothing comes after it. */
    async save() {
      const done = await keep()
      if (done) tip('保存成功')
      return done && page.isOnTop()
    },
    /**
     * Runs what writes into the document or shows its paper. It needs the document stored as it stands here;
     * when that fails the officer stays where he is. What can't be changed any more can still be signed.
     */
    async leaveFor(open: (id: string) => unknown, { signs = false } = {}) {
      const right = signs ? hasRight() : editable.value
      if (editable.value && !(await keep())) return
      if (!id.value || !page.isOnTop()) return
      setCurrentDocument(name, id.value, right ? 1 : 2)
      stale = true
      open(id.value)
    },
  })
}

import { computed, proxyRefs, ref, shallowRef } from 'vue'
import { documentApi, type DocumentState } from '@/api/case/documentApi'
import { ok } from '@/api/operation'
import { useDraft } from '@/components/form/useDraft'
import { hasSignature, kindOf, signatureOn, noSignatures, type DocumentKindName } from '@/rules/documentKinds'
import { creation } from '@/services/creation'
import { draftOf } from '@/services/drafts'
import { rememberLawParam } from '@/services/lawParams'
import { caseReference, mayEdit, referenceOf, takeUp } from '@/services/openCase'
import { tipFailure } from '@/services/operations'
import { back, onShow, usePage } from '@/stack'
import { tip, withLoading, withLoadingIfSlow } from '@/utils/tipTool'
import { isSame, withBoth } from './bothChanges'
import { mayChangeOpen, sealing, sealingOf } from './mayChangeSigned'

interface Options<R> {
  /** Missing for a new one. */
  id?: string
  /** Other records name it, so that it stays as it is. */
  linked?: boolean
  /** What a new document takes from its case. */
  begin: () => Partial<R> | Promise<Partial<R>>
  /** What the back end writes otherwise than the form does. */
  read?: (stored: Partial<R>) => Partial<R>
  /** The fields that the form writes; the others belong to other pages. */
  owns: readonly (keyof R & string)[] | ((record: Partial<R>) => readonly (keyof R & string)[])
  /** Fields that follow from others. */
  derived?: (record: Partial<R>) => Partial<R>
  /** What a stored one still lacks, for the officer to save or not. */
  complete?: (record: Partial<R>) => Partial<R> | Promise<Partial<R>>
  /** Whether it can be saved as it stands; the officer has been told why not. */
  ready?: (record: Partial<R>) => Promise<boolean>
  /** What the unit writes into all its documents, by the codes under which it is remembered. */
  remembers?: (record: Partial<R>) => Record<string, string | undefined>
  /** Its pictures, in one text, are photos to which each officer adds his own. */
  photos?: (record: Partial<R>) => boolean
  /** Runs after each save. */
  saved?: (record: Partial<R>) => unknown
  /** Runs when the back end has refused one, with its reason. */
  refused?: (code: string | undefined) => unknown
}

const isMoment = (value: unknown) => typeof value === 'string' && /^\d{4}-\d\d-\d\d/.test(value)

export type DocumentInHand<R extends object> = ReturnType<typeof useDocument<R>>

/**
 * One document of the case in hand, in its form. Wherever a back end keeps the rest, only what the officer
 * changed is sent, so that neither a signature nor a colleague's work is written over.
 */
export function useDocument<R extends object>(
  name: DocumentKindName,
  {
    id: given,
    linked,
    begin,
    read,
    owns,
    derived,
    complete,
    ready,
    remembers,
    photos,
    saved,
    refused,
  }: Options<R>,
) {
  type Held = Partial<R> & DocumentState
  const kind = kindOf(name)
  const api = documentApi<Record<string, unknown>>(name)

  const idIn = (answer: unknown) =>
    String(kind.savesToId ? answer : (answer as Record<string, unknown>)[kind.idField])

  const id = ref(given ?? '')
  const held = shallowRef<Held>({})
  /** Whatever is written into it takes what follows from it along; what is stored stays as it is. */
  const record = computed({
    get: () => held.value,
    set: (next) => (held.value = { ...next, ...following(next) }),
  })

  /** The case may say otherwise by now than when the document was written: that alone changes nothing in it. */
  function following(next: Held) {
    const follows = Object.entries(derived?.(next) ?? {})
    const before = (id.value && derived?.(held.value)) || {}
    return Object.fromEntries(
      follows.filter(([field, value]) => !isSame(value, before[field as keyof typeof before])),
    ) as Partial<R>
  }
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  /** How far the unit's seal on it is. */
  const seal = ref<number>()
  /** As the back end has it. */
  let known: Held = {}
  /** As it was proposed or stored. */
  let came: Held = {}
  /** Where it was begun, as the form found out. */
  let place: Partial<R> = {}
  /** A photo of it was taken, which may wait on the phone. */
  let taken = false
  /** Another page writes into the document. */
  let stale = false
  /** What goes into other records with the document's next save. */
  const along: (() => unknown)[] = []

  /** As its list said; a back end may say it of the document itself. On his way the officer may take up others. */
  const mayBegin = mayEdit(name, given)

  function hasRight() {
    const { showUpdate } = record.value
    return showUpdate === undefined ? mayBegin : Number(showUpdate) === 1
  }

  /** Why it stays as it is, although the officer might change it. Its party can sign it all the same. */
  const fixed = computed(() => {
    if (seal.value === sealing.running) return '文书审批中，不能修改'
    const { beLinkd, beLinkdStr } = record.value
    return linked || beLinkd ? beLinkdStr || '其他文书已引用此内容，不能修改' : undefined
  })

  /** Somebody has signed or sealed what it says: who only looks at it finds nothing proposed. */
  const settled = computed(() => hasSignature(kind, held.value) || seal.value === sealing.sealed)

  /** What is typed before the document is here would be lost with its arrival. */
  const editable = computed(() => state.value === 'ready' && !fixed.value && hasRight())

  /** The case in which it was opened, whichever is in hand when it is saved. */
  const reference = referenceOf(name)
  const { gpId, simpleProcedureId } = caseReference()
  /** The form and the page of its text are open together, and each keeps its own. */
  const page = usePage()
  const draftName = (of: string) => `${page.route}/${gpId}/${simpleProcedureId}/${of}`
  const draft = useDraft(
    () => (editable.value ? draftName(id.value) : undefined),
    record,
    [],
    () => ({ ...(lacksPhotos() ? {} : momentsOf(came)), ...place }),
    withColleague,
  )
  const create = creation(
    api.save,
    ({ data }) => ({ [kind.idField]: idIn(data) }),
    draftOf(draftName('')).lost,
  )

  /** Who takes it up again tomorrow began it today: what was proposed as its time stays. */
  const momentsOf = (proposed: Held) =>
    Object.fromEntries(
      Object.entries(proposed).filter(
        ([field, value]) => isMoment(value) && value !== known[field as keyof Held],
      ),
    ) as Partial<R>
  /** Photos that are still to be taken have no time yet. */
  const lacksPhotos = () => 'images' in came && !taken && !(record.value as { images?: string }).images

  /** What the back end says is no change of the officer's. */
  function take(answered: Held) {
    known = came = answered
    place = {}
    taken = false
    held.value = answered
    return draft.sent()
  }

  function asRead(answer: object): Held {
    // A name isn't another one because the form takes a line break off its end.
    const texts = Object.entries(answer).map(([field, value]) => [
      field,
      typeof value === 'string' ? value.trimEnd() : (value as unknown),
    ])
    const stored = Object.fromEntries(texts) as Held
    return { ...stored, ...read?.(stored) }
  }

  async function load() {
    if (!id.value) {
      record.value = (await begin()) as Held
      came = record.value
      state.value = 'ready'
      return
    }
    const [reply, sealed] = await Promise.all([api.detail({ id: id.value, gpId }), sealingOf(name, id.value)])
    seal.value = sealed
    if (ok(reply)) {
      await take(asRead(reply.data))
      if (complete && hasRight() && !settled.value) {
        record.value = { ...known, ...(await complete(known)) }
        came = record.value
        await draft.sent()
      }
    } else tipFailure(reply, '查询失败')
    state.value = ok(reply) ? 'ready' : 'failed'
  }

  const fieldsThat = (test: (field: keyof R & string) => boolean) =>
    Object.fromEntries(
      (typeof owns === 'function' ? owns(record.value) : owns)
        .filter(test)
        .map((field) => [field, record.value[field]]),
    ) as Held

  const changes = () => fieldsThat((field) => !isSame(record.value[field], known[field]))

  /** Nobody else writes into a new one: what its case proposes by now is no colleague's work. */
  function withColleague(mine: Held, before: Held, theirs: Held) {
    return id.value ? withBoth(mine, before, theirs, photos?.(mine) ? ['images'] : []) : mine
  }

  /** What a colleague saved meanwhile is shown with what the officer changed, for him to save or not. */
  async function meetColleague() {
    const reply = await api.detail({ id: id.value, gpId })
    if (!ok(reply)) return
    const before = known
    known = asRead(reply.data)
    record.value = withColleague(record.value, before, known)
    draft.propose(known)
  }

  async function send(): Promise<boolean> {
    const changed = changes()
    if (id.value && !Object.keys(changed).length) return true
    const reply = await (id.value ? api.save : create)({
      ...reference,
      ...(kind.savedWhole ? fieldsThat(() => true) : changed),
      // They stood under other words, and a back end keeps what isn't sent.
      ...(hasSignature(kind, known) && noSignatures(kind)),
      [kind.idField]: id.value,
      status: 2,
      updateTime: known.updateTime,
      signatureSeen: id.value && signatureOn(kind, known),
    })
    if (!ok(reply)) {
      tipFailure(reply, '保存失败')
      if (id.value && reply.code) await meetColleague()
      await refused?.(reply.code)
      return false
    }
    remember()
    // The draft is kept under the id, and what was sent is none any more.
    await draft.sent()
    id.value ||= idIn(reply.data)
    page.holds(id.value)
    if (page.isOnTop()) takeUp(name, id.value, 1)
    // Only the id is sure to be answered.
    await load()
    saved?.(record.value)
    along.splice(0).forEach((run) => run())
    return true
  }

  function remember() {
    const before = remembers?.(came) ?? {}
    for (const [code, text] of Object.entries(remembers?.(record.value) ?? {}))
      if (text !== before[code]) rememberLawParam(code, text)
  }

  let sending: Promise<boolean> | undefined
  /** What it bears is lost with a change, of which the officer may know nothing. */
  async function mayChange() {
    if (!id.value || !Object.keys(changes()).length) return true
    // The unit's desk may have sealed it while the form was open.
    seal.value = (await sealingOf(name, id.value)) ?? seal.value
    return mayChangeOpen(name, known, seal.value)
  }
  /** The officer may be asked first, which the loading sign would hinder. */
  const checkAndSend = async () =>
    (!ready || (await ready(record.value))) && (await mayChange()) && withLoading(send)
  /** Two taps save once. */
  const keep = () => (sending ??= checkAndSend().finally(() => (sending = undefined)))

  /** The loading sign keeps fingers off the form meanwhile. */
  const reload = () => withLoading(load)

  withLoadingIfSlow(load())
  onShow(() => {
    if (stale) reload()
    stale = false
  })

  return proxyRefs({
    id,
    record,
    state,
    editable,
    fixed,
    settled,
    reload,
    write: (change: Partial<R>) => void (record.value = { ...record.value, ...change }),
    photographed() {
      taken = true
      draft.hold()
    },
    /** What the form finds out by itself is no reason to keep a draft. */
    propose(found: Partial<R>) {
      place = found
      draft.propose(found)
      record.value = { ...record.value, ...found }
    },
    /** The officer has settled something that concerns another record too. */
    bringAlong: (run: () => unknown) => void along.push(run),
    /** Leaves what was typed; any other way out keeps it on the phone. */
    async cancel() {
      await draft.sent()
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
      takeUp(name, id.value, right ? 1 : 2)
      stale = true
      open(id.value)
    },
  })
}

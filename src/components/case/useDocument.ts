import { computed, proxyRefs, ref, shallowRef } from 'vue'
import { documentApi, type DocumentState } from '@/api/case/documentApi'
import { ok } from '@/api/operation'
import { isSame } from '@/components/form/bothChanges'
import type { FormField } from '@/components/form/fields'
import { useDraft } from '@/components/form/useDraft'
import { hasSignature, kindOf, noSignatures, type DocumentKindName } from '@/rules/documentKinds'
import { creation } from '@/services/creation'
import { draftOf } from '@/services/drafts'
import { rememberLawParam } from '@/services/lawParams'
import { caseReference, mayEdit, referenceOf, takeUp } from '@/services/openCase'
import { tipFailure } from '@/services/operations'
import { back, onShow, usePage } from '@/stack'
import { tip, withLoading, withLoadingIfSlow } from '@/utils/tipTool'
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
  /** The lines of the form: it saves their fields, unless they are hidden. */
  fields: () => FormField<R>[]
  /**
   * What it saves besides, with the name that an officer knows it by; an empty one where he doesn't read it. The
   * document's other fields belong to other pages.
   */
  also?: { [K in keyof R & string]?: string }
  /** Fields that follow from others. */
  derived?: (record: Partial<R>) => Partial<R>
  /** What a stored one still lacks, for the officer to save or not. */
  complete?: (record: Partial<R>) => Partial<R> | Promise<Partial<R>>
  /** Whether it can be saved as it stands; the officer has been told why not. */
  ready?: (record: Partial<R>) => Promise<boolean>
  /** What the unit writes into all its documents, by the codes under which it is remembered. */
  remembers?: (record: Partial<R>) => Record<string, string | undefined>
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
    fields,
    also = {},
    derived,
    complete,
    ready,
    remembers,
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
  const draft = useDraft(() => (editable.value ? draftName(id.value) : undefined), held, {
    begunWith: () => ({ ...(lacksPhotos() ? {} : momentsOf(came)), ...place }),
    shared: () => (id.value ? shared() : undefined),
  })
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

  const shared = () => [
    ...fields(),
    ...Object.entries<string | undefined>(also).flatMap(([key, label]) => (label ? { key, label } : [])),
  ]

  /** What the form writes, as it stands there. */
  function written() {
    const lines = fields().filter((field) => !field.hidden?.(record.value as R))
    const keys = [...lines.map(({ key }) => key), ...Object.keys({ ...also, ...derived?.(record.value) })]
    return Object.fromEntries(keys.map((key) => [key, record.value[key as keyof R]])) as Held
  }

  const changes = () =>
    Object.fromEntries(
      Object.entries(written()).filter(([field, value]) => !isSame(value, known[field as keyof Held])),
    )

  const isChanged = () => !!Object.keys(changes()).length

  /** What the form proposed holds as long as the stored document says nothing else. */
  function withProposals(stored: Held) {
    const proposed = Object.entries({ ...came, ...place }).filter(([field]) =>
      isSame(stored[field as keyof Held], known[field as keyof Held]),
    )
    return { ...stored, ...Object.fromEntries(proposed) } as Held
  }

  /** A colleague may have saved it meanwhile. */
  async function meetColleague() {
    const reply = await withLoading(api.detail({ id: id.value, gpId }))
    if (!ok(reply)) {
      tipFailure(reply, '保存失败')
      return false
    }
    const stored = asRead(reply.data)
    const shown = withProposals(stored)
    known = stored
    came = shown
    return draft.meets(shown)
  }

  async function send(): Promise<boolean> {
    const reply = await (id.value ? api.save : create)({
      ...reference,
      ...(kind.savedWhole ? written() : changes()),
      // They stood under other words, and a back end keeps what isn't sent.
      ...(hasSignature(kind, known) && noSignatures(kind)),
      [kind.idField]: id.value,
      status: 2,
      updateTime: known.updateTime,
    })
    if (!ok(reply)) {
      tipFailure(reply, '保存失败')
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
    finish()
    return true
  }

  function finish() {
    saved?.(record.value)
    along.splice(0).forEach((run) => run())
  }

  function remember() {
    const before = remembers?.(came) ?? {}
    for (const [code, text] of Object.entries(remembers?.(record.value) ?? {}))
      if (text !== before[code]) rememberLawParam(code, text)
  }

  let sending: Promise<boolean> | undefined
  /** What it bears is lost with a change, of which the officer may know nothing. */
  async function mayChange() {
    // The unit's desk may have sealed it while the form was open.
    seal.value = (await sealingOf(name, id.value)) ?? seal.value
    return mayChangeOpen(name, known, seal.value)
  }
  /** The officer may be asked first, which the loading sign would hinder. */
  async function checkAndSend() {
    if (ready && !(await ready(record.value))) return false
    if (id.value) {
      if (!isChanged()) return true
      if (!(await meetColleague())) return false
      if (!isChanged()) {
        // Only the answer of an earlier try was lost.
        await draft.sent()
        finish()
        return true
      }
      if (!(await mayChange())) return false
    }
    return withLoading(send)
  }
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

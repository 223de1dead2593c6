import dayjs from 'dayjs'
import { computed, proxyRefs, ref, shallowRef } from 'vue'
import { documentApi } from '@/api/case/documentApi'
import { ok } from '@/api/operation'
import { useDraft } from '@/components/form/useDraft'
import { hasSignature, kindOf, emptiedSignatures, type DocumentKindName } from '@/rules/documentKinds'
import { sealStates } from '@/rules/sealProcess'
import { creatorWithoutDoubles } from '@/services/creation'
import { draftStorage } from '@/services/drafts'
import { rememberLawParam } from '@/services/lawParams'
import {
  caseReference,
  caseReferenceFor,
  MAY_CHANGE,
  mayChangeCase,
  mayEditDocument,
  READ_ONLY,
  setCurrentDocument,
} from '@/services/openCase'
import { tipFailure } from '@/services/operations'
import { back, onResume, onShow, usePage } from '@/stack'
import { createQueue } from '@/utils/queue'
import { tip, withLoading, withLoadingIfSlow } from '@/utils/tipTool'
import { documentVersions, type RecordWithState, type SavedFields } from './documentVersions'
import { mayChangeDocument, SAVED_STATUS, sealStateOf } from './mayChangeSigned'

interface Options<R> extends SavedFields<R> {
  /** Missing for a new document. */
  id?: string
  /** What a new document takes from its case. */
  begin: () => RecordWithState<R> | Promise<RecordWithState<R>>
  /** Fields that a stored document still lacks. The form proposes them, and the officer's next save includes them. */
  complete?: (record: Partial<R>) => Partial<R> | Promise<Partial<R>>
  /**
   * The field with the photos, if the document states their time and place. As long as it has no photo, each opening of
   * its form proposes the present time and place, until these are saved.
   */
  photoField?: keyof R & string
  /**
   * Whether the document can be saved as it stands. If not, this function has told the officer why. `before` is the
   * document without the officer's changes, whether he has just typed them or they came with his draft.
   */
  maySave?: (record: Partial<R>, before: Partial<R>) => Promise<boolean>
  /** Texts that are the same in all documents of the unit, by their codes. The next document begins with them. */
  rememberForUnit?: (record: Partial<R>) => Record<string, string | undefined>
  /** Runs each time the officer's changes are stored, but not if he saves without a change. */
  onSaved?: (record: Partial<R>) => unknown
  /**
   * Runs when a sent save has failed, with the code of the refusal. It is undefined if the back end gave none, as
   * without a network.
   */
  onRefused?: (code: string | undefined) => unknown
}

export type EditedDocument<R extends object> = ReturnType<typeof useDocument<R>>

/**
 * One document of the current case, in its form. Only what the officer changed and what the form proposed is sent, so
 * that neither a signature nor a colleague's work is written over. A kind that is `savedWhole` sends all fields of its
 * form.
 */
export function useDocument<R extends object>(
  name: DocumentKindName,
  {
    id: givenId,
    begin,
    complete,
    photoField,
    maySave,
    rememberForUnit,
    onSaved,
    onRefused,
    ...savedFields
  }: Options<R>,
) {
  const kind = kindOf(name)
  const api = documentApi<Record<string, unknown>>(name)

  /** The id in the answer to a save: some kinds answer the bare id, others a record with the id in it. */
  const idIn = (answer: unknown) =>
    String(kind.savesToId ? answer : (answer as Record<string, unknown>)[kind.idField])

  const id = ref(givenId ?? '')
  /** The fields as they stand in the form. */
  const rawRecord = shallowRef<RecordWithState<R>>({})
  const versions = documentVersions(rawRecord, savedFields, () => isSignedOrSealed.value)
  /** The fields for the form, which also writes them. Fields that follow from a change are written with it. */
  const record = computed({ get: () => rawRecord.value, set: versions.write })
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  /** How far the unit's seal on the document is, as in `sealStates`; undefined if that isn't known. */
  const sealState = ref<number>()
  /** Another page may have written into the document, so it is loaded again once this one is shown. */
  let isOutdated = false
  /** Changes another record once this document is saved. Answers whether that is done. */
  let afterSave: (() => Promise<boolean>) | undefined

  /**
   * As the list of documents said. Noted now, because the officer may take up other documents from here. For a new
   * document the right to its case counts, because after a restart of the app its form opens without the list.
   */
  const rightByList = (givenId ? mayEditDocument(name, givenId) : mayChangeCase()) ? MAY_CHANGE : READ_ONLY
  /** Some back ends say in the document itself whether the officer may change it. */
  const hasRight = () => Number(rawRecord.value.showUpdate ?? rightByList) === MAY_CHANGE

  /** Why nobody can change the document now, whatever his right. Its party can sign it all the same. */
  const whyLocked = computed(() => {
    if (sealState.value === sealStates.running) return '文书审批中，不能修改'
    const { beLinkd, beLinkdStr } = record.value
    return beLinkd ? beLinkdStr || '其他文书已引用此内容，不能修改' : undefined
  })

  /** The form proposes nothing for a signed or sealed document: who only looks at it must not change it. */
  const isSignedOrSealed = computed(
    () => hasSignature(kind, rawRecord.value) || sealState.value === sealStates.sealed,
  )

  /** Not before the document is loaded: its arrival would replace what was typed until then. */
  const editable = computed(() => state.value === 'ready' && !whyLocked.value && hasRight())

  // Both are noted now, because the officer may have opened another case when the document is saved.
  const { gpId, simpleProcedureId } = caseReference()
  /** The ids of the case that go with each save. Some kinds of documents take only that of an investigation. */
  const reference = caseReferenceFor(name)
  const page = usePage()
  /** The route is part of the name, because a form and the page of its long text are open together. */
  const draftName = (documentId: string) => `${page.route}/${gpId}/${simpleProcedureId}/${documentId}`
  /** The record names an added photo only once it is sent. */
  let hasAddedPhoto = false
  /** Whether the document is to state the time and place of photos, but has no photo yet. */
  const lacksPhotos = () => !!photoField && !hasAddedPhoto && !rawRecord.value[photoField]
  const tellOldDay = () => tip('时间和地点仍是上次填写时的，请核对')
  const draft = useDraft(() => (editable.value ? draftName(id.value) : undefined), rawRecord, {
    // The proposed time and place are kept with what was typed, so that a draft still has them tomorrow. As long as the
    // document lacks its photos, they aren't kept, because the next opening of the form proposes them anew.
    alsoKept: () => (lacksPhotos() ? {} : versions.proposedTimeAndPlace()),
    shared: () => (id.value ? versions.sharedFields() : undefined),
    onRestored(restored) {
      if (versions.hasOtherDayThanProposed(restored)) tellOldDay()
    },
  })
  /** The new document's id, under the name by which a change sends it. */
  const idFieldFrom = ({ data }: { data: unknown }) => ({ [kind.idField]: idIn(data) })
  /**
   * Saves a new document: once, even if the answer is lost and the officer saves again. If he has typed on meanwhile,
   * it first sends the earlier version again to learn the document's id, and then his changes with it.
   */
  const create = creatorWithoutDoubles(api.save, idFieldFrom, draftStorage(draftName('')).unanswered)

  async function load() {
    if (!id.value) {
      versions.propose(await begin())
      // Last, because it starts the draft, which takes what stands in the form as unchanged.
      state.value = 'ready'
      return
    }
    const wasEditable = editable.value
    const [reply, answeredState] = await Promise.all([
      api.detail({ id: id.value, gpId }),
      sealStateOf(name, id.value),
    ])
    if (!ok(reply)) {
      sealState.value = answeredState
      tipFailure(reply, '查询失败')
      state.value = 'failed'
      return
    }
    versions.takeStored(reply.data)
    // After `takeStored`: if an approval has ended since the last load, the new state makes the form editable. The
    // officer's draft is then written into the record at once, so the record must be loaded.
    sealState.value = answeredState
    // An editable form is loaded again only after a save, so nothing in it counts as typed any more. If it wasn't
    // editable, as on the first load, its draft hasn't been shown yet, and is kept.
    if (wasEditable) await draft.drop()
    if (complete && hasRight()) {
      const proposed = versions.propose(await complete(rawRecord.value))
      draft.countAsUnchanged(proposed)
    }
    state.value = 'ready'
  }

  const isChanged = () => Object.keys(versions.changes()).length > 0

  function sendChanges() {
    const stored = versions.stored()
    const save = id.value ? api.save : create
    return save({
      ...reference,
      ...(kind.savedWhole ? versions.fieldsToSave() : versions.changes()),
      // The signatures stood under other words. They are sent empty, because a back end keeps what isn't sent.
      ...(hasSignature(kind, stored) && emptiedSignatures(kind)),
      [kind.idField]: id.value,
      status: SAVED_STATUS,
      updateTime: stored.updateTime,
    })
  }

  async function takeAnswer(answer: unknown) {
    id.value ||= idIn(answer)
    // So that the page shows this document again after a new start of the app.
    page.setId(id.value)
    if (page.isOnTop()) setCurrentDocument(name, id.value, MAY_CHANGE)
    // Only the id is sure to be answered.
    await load()
  }

  /** The texts for the whole unit that the officer has changed here, by their codes. */
  function changedTextsOfUnit() {
    const before = rememberForUnit?.(versions.storedWithProposals()) ?? {}
    return Object.entries(rememberForUnit?.(record.value) ?? {}).filter(
      ([code, text]) => text !== before[code],
    )
  }

  /** Asks first: a change removes signatures and seal, and these may have been added while the form was open. */
  async function mayChange() {
    sealState.value = (await sealStateOf(name, id.value)) ?? sealState.value
    return mayChangeDocument(name, versions.stored(), sealState.value)
  }

  const inTurn = createQueue()
  /** Runs `afterSave`, one change after the other: if the officer has chosen twice, his last choice counts. */
  function changeOtherRecords() {
    const change = afterSave
    if (!change) return
    inTurn(async () => {
      const isDone = await change()
      // If it has failed, the next save tries it again.
      if (isDone && afterSave === change) afterSave = undefined
    })
  }

  async function checkAndSend() {
    if (maySave && !(await maySave(record.value, versions.storedWithProposals()))) return false
    const isStored = !!id.value
    // If the last save lost its answer, the document may hold a change that the officer has taken back since. Then it
    // is saved even if the form is unchanged.
    if (isStored && !isChanged() && !draft.lastSaveMayBeStored()) {
      // The draft may still hold fields that are never sent. It isn't needed any more.
      await draft.drop()
      // What the officer has chosen, such as other acts, is stored in this document already. But an earlier attempt to
      // write it into the case, too, may have failed.
      changeOtherRecords()
      return true
    }
    // Noted before the document is read again: after a lost answer it says the new texts already.
    const textsOfUnit = changedTextsOfUnit()
    let reply: Awaited<ReturnType<typeof sendChanges>> | undefined
    const isSaved = await draft.save({
      read: isStored ? () => api.detail({ id: id.value, gpId }) : undefined,
      toFormFields(latest) {
        // This also notes the document as it has just been read: from here on, `isChanged()` compares with it.
        return versions.updateStored(latest)
      },
      async send() {
        // The document has just been read again. If only an answer was lost, it says all of this already. Then nothing
        // is sent, and the document counts as saved.
        if (isStored && !isChanged()) return
        // If the officer decides to leave a signed document as it is, that counts as a failure without a message.
        if (isStored && !(await mayChange())) return { officerKnows: true }
        reply = await sendChanges()
        return reply
      },
    })
    if (isSaved) {
      // The next document of the unit begins with these texts.
      for (const [code, text] of textsOfUnit) rememberLawParam(code, text)
      // Without a reply nothing was sent, because the stored document says all of this already.
      if (reply) await withLoading(takeAnswer(reply.data))
      onSaved?.(record.value)
      changeOtherRecords()
    } else if (reply) await onRefused?.(reply.code)
    // `isSaved` is undefined if the officer is to read a colleague's words first.
    return !!isSaved
  }

  let saving: Promise<boolean> | undefined
  /** Two taps save once. */
  const saveOnce = () => (saving ??= checkAndSend().finally(() => (saving = undefined)))

  /** The loading box keeps fingers off the form meanwhile. */
  const reload = () => withLoading(load)

  const clock = () => dayjs().format('YYYY-MM-DD HH:mm:ss')
  /**
   * When the form was opened. On a new day, a proposed date that isn't older than this becomes the present one; an
   * older date stays (`timeAndPlaceAnew`).
   */
  const openedAt = clock()
  /** The day on which the form was opened or last came back into view. */
  let lastDay = openedAt.slice(0, 10)
  /**
   * Runs when the form comes back into view. On a new day, a document that still lacks its photos takes the present
   * time and place, except in fields that are saved or that the officer has changed. If the form has an unsaved date of
   * an older day after that, he is told to check it.
   */
  function followDay() {
    const now = clock()
    const today = now.slice(0, 10)
    if (today === lastDay) return
    lastDay = today
    if (!editable.value) return
    // Only worked out here. Nothing is written into the form yet.
    const proposedNow = versions.timeAndPlaceAnew({ openedAt, now })
    if (lacksPhotos()) {
      const changedByOfficer = draft.changes()
      const untouched = Object.entries(proposedNow).filter(([field]) => !(field in changedByOfficer))
      // The place in `proposedNow` is empty, so that the form looks it up again.
      const proposed = versions.propose(Object.fromEntries(untouched) as Partial<R>)
      draft.countAsUnchanged(proposed)
    }
    // An older date still stands where the officer has changed it, and in every document that doesn't lack photos.
    const hasOlderDay = versions.hasOtherDayThanProposed(rawRecord.value, proposedNow)
    if (hasOlderDay) tellOldDay()
  }

  withLoadingIfSlow(load())
  onShow(() => {
    followDay()
    if (isOutdated) reload()
    isOutdated = false
  })
  onResume(followDay)

  return proxyRefs({
    id,
    record,
    /** The document as it is stored, without the officer's changes. */
    stored: versions.stored,
    state,
    editable,
    whyLocked,
    isSignedOrSealed,
    reload,
    /** Writes into the form. The back end gets it with the next save. */
    write: versions.write,
    /**
     * Called when a photo was added to the document. Keeps the draft from now on, even without a typed word, with the
     * time and place that the form has proposed. If `time`, the time in the document, isn't of today, the officer is
     * told to check it.
     */
    keepDraftAndCheckDay(time = '') {
      hasAddedPhoto = true
      draft.keepEvenIfUnchanged()
      if (time && !clock().startsWith(time.slice(0, 10))) tellOldDay()
    },
    /**
     * Writes a place that the form found out by itself. The next save sends it. But it doesn't count as a change by the
     * officer, so no draft is kept for it alone.
     */
    propose(place: Partial<R>) {
      const proposed = versions.propose(place, { isPlace: true })
      draft.countAsUnchanged(proposed)
    },
    /** For a choice of the officer that concerns another record, too: that one changes once this one is saved. */
    runAfterSave(change: () => Promise<boolean>) {
      afterSave = change
    },
    /** Any other way out keeps on the phone what was typed. */
    async discardAndLeave() {
      await draft.drop()
      back()
    },
    /** True if the document is stored and its form still open, so that the next step can follow. */
    async save() {
      const isSaved = await saveOnce()
      if (isSaved) tip('保存成功')
      return isSaved && page.isOnTop()
    },
    /**
     * Saves the document and opens a page that writes into it or shows its paper. If the save fails, the officer stays
     * here. A document that can't be changed is opened without a save. With `maySignWhenLocked`, the opened page may
     * collect signatures even then.
     */
    async saveAndOpen(open: (id: string) => unknown, { maySignWhenLocked = false } = {}) {
      const mayWrite = maySignWhenLocked ? hasRight() : editable.value
      if (editable.value && !(await saveOnce())) return
      if (!id.value || !page.isOnTop()) return
      setCurrentDocument(name, id.value, mayWrite ? MAY_CHANGE : READ_ONLY)
      isOutdated = true
      open(id.value)
    },
  })
}

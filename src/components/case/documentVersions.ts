import type { DocumentState } from '@/api/case/documentApi'
import { isSame, type SharedField } from '@/components/form/bothChanges'
import type { FormField } from '@/components/form/fields'
import { isEmpty } from '@/utils/dataTool'

export type RecordWithState<R> = Partial<R> & DocumentState

/** Which fields a form saves into its document, and how it reads them. */
export interface SavedFields<R> {
  /** Turns fields that the back end writes otherwise into what the form shows. */
  fromStored?: (stored: RecordWithState<R>) => Partial<RecordWithState<R>>
  /** The lines of the form. Their fields are saved, unless the line is hidden. */
  fields: () => FormField<R>[]
  /**
   * Fields that the officer reads elsewhere than in a line, such as a gap of a sentence, each with the name by which
   * he knows it. They are saved, too.
   */
  alsoShown?: { [K in keyof R & string]?: string | Omit<SharedField<R>, 'key'> }
  /**
   * Fields that are saved with the others, such as the codes of a party. If a colleague has changed them, too, the
   * officer isn't asked.
   */
  alsoSaved?: (keyof R & string)[]
  /**
   * Fields that only the form and its draft have, such as the rows under a tab that isn't shown. They are never sent.
   */
  neverSent?: (keyof R & string)[]
  /** Works out the fields that follow from others, whenever a field changes. They are saved, too. */
  deriveOnChange?: (record: Partial<R>) => Partial<R>
}

/** The day with which a text begins; undefined for any other value. */
const dayOf = (value: unknown) => /^\d{4}-\d\d-\d\d/.exec(typeof value === 'string' ? value : '')?.[0]

function filterFields<R extends object>(record: R, test: (field: keyof R, value: unknown) => boolean) {
  const entries = Object.entries(record).filter(([field, value]) => test(field as keyof R, value))
  return Object.fromEntries(entries) as Partial<R>
}

/** The fields of a record that say something else in the other one. */
const differing = <R extends object>(record: R, other: Partial<R>) =>
  filterFields(record, (field, value) => !isSame(value, other[field]))

/**
 * Three versions of a document: as it is stored, the same with what its form proposed, and as the officer changed
 * it, which stands in `record`. Nothing is proposed for a document that somebody has signed or sealed.
 */
export function documentVersions<R extends object>(
  record: { value: RecordWithState<R> },
  {
    fromStored,
    fields,
    alsoShown = {},
    alsoSaved = [],
    neverSent = [],
    deriveOnChange = () => ({}),
  }: SavedFields<R>,
  isSignedOrSealed: () => boolean,
) {
  /** Empty for a new document. */
  let stored: RecordWithState<R> = {}
  let storedWithProposals: RecordWithState<R> = {}
  /** The proposals that say where the document was begun. */
  let proposedPlace: Partial<R> = {}

  function readAnswer(answer: object) {
    const trimmed: Record<string, unknown> = {}
    // The form trims a text when the officer leaves its field. `isSame` ignores that, but what is derived from the text
    // or remembered for the unit doesn't: a party's name with a line break behind it would be another name. So the end
    // is trimmed here already.
    for (const [field, value] of Object.entries(answer))
      trimmed[field] = typeof value === 'string' ? value.trimEnd() : value
    const fresh = trimmed as RecordWithState<R>
    return { ...fresh, ...fromStored?.(fresh) }
  }

  /**
   * Writes a change, and of the derived fields only those whose value this change alters. The others stay as they are
   * stored: derived anew, they might say something else, because the case has changed since. A new document gets all of
   * them.
   */
  function write(change: Partial<R>) {
    const next = { ...record.value, ...change }
    const isNew = isEmpty(stored)
    const derivedBefore = isNew ? {} : deriveOnChange(record.value)
    const alteredFields = differing(deriveOnChange(next), derivedBefore)
    record.value = { ...next, ...alteredFields }
  }

  /** The keys of these lines, and of all fields that are saved without a line. */
  const keysToSave = (lines: FormField<R>[]) => [
    ...lines.map(({ key }) => key),
    ...alsoSaved,
    ...Object.keys({ ...alsoShown, ...deriveOnChange(record.value) }),
  ]

  /** All fields that the form saves, with what stands in them now. */
  function fieldsToSave() {
    const keys = keysToSave(fields().filter((field) => !field.hidden?.(record.value as R)))
    return Object.fromEntries(keys.map((key) => [key, record.value[key as keyof R]])) as Partial<R>
  }

  /** For developers: fails if the officer changed a field that the form neither saves nor derives others from. */
  function refuseForgotten() {
    const current = record.value
    const knownKeys = [...keysToSave(fields()), ...neverSent]
    /** Whether the officer's change of this field has changed a derived one. */
    function hasChangedDerived(field: keyof R) {
      const withoutChange = { ...current, [field]: storedWithProposals[field] }
      return !isSame(deriveOnChange(withoutChange), deriveOnChange(current))
    }
    const forgotten = filterFields(
      differing<Partial<R>>(current, storedWithProposals),
      (field) => !knownKeys.includes(field as string) && !hasChangedDerived(field),
    )
    const names = Object.keys(forgotten).join()
    if (names)
      throw new Error(`${names}: to be saved, it has to stand in the form's fields, or in "alsoShown"`)
  }

  /**
   * The time and place that the form proposed and that aren't saved yet. `useDocument` decides whether the draft keeps
   * them, so that the document still has today's time if the officer goes on with it tomorrow.
   */
  const proposedTimeAndPlace = () =>
    filterFields(
      differing(storedWithProposals, stored),
      (field, value) => field in proposedPlace || !!dayOf(value),
    )

  return {
    stored: () => stored,
    storedWithProposals: () => storedWithProposals,
    write,
    /** Answers the fields that the proposal changed. */
    propose(proposal: Partial<R>, { isPlace = false } = {}) {
      if (isSignedOrSealed()) return {}
      const before = record.value
      write(proposal)
      const proposed = differing(record.value, before)
      storedWithProposals = { ...storedWithProposals, ...proposed }
      if (isPlace) proposedPlace = { ...proposedPlace, ...proposed }
      return proposed
    },
    /** Begins anew with the document as the back end answered it. */
    takeStored(answer: object) {
      stored = readAnswer(answer)
      // The answer lacks the fields that are never sent. They stay as they are in the form.
      const unsent = filterFields(record.value, (field) => neverSent.includes(field as keyof R & string))
      storedWithProposals = { ...stored, ...unsent }
      record.value = storedWithProposals
      proposedPlace = {}
    },
    /**
     * Takes the document as a colleague may have saved it meanwhile, and answers it with the proposals that still hold:
     * a proposal stays as long as the colleague has written nothing else into its field. `record` isn't touched,
     * because the caller merges what the officer changed.
     */
    updateStored(answer: object) {
      const newer = readAnswer(answer)
      const leftAlone = filterFields(storedWithProposals, (field) => isSame(newer[field], stored[field]))
      storedWithProposals = { ...newer, ...leftAlone }
      stored = newer
      return storedWithProposals
    },
    proposedTimeAndPlace,
    /**
     * What the form would propose as time and place if it were opened `now`. The place is empty, so that the form looks
     * it up again. A date between the opening of the form (`openedAt`) and `now` becomes `now`. Any other date doesn't
     * say when the document is written, and stays.
     */
    timeAndPlaceAnew({ openedAt, now }: { openedAt: string; now: string }) {
      const anew: Record<string, unknown> = {}
      for (const [field, value] of Object.entries(proposedTimeAndPlace())) {
        if (field in proposedPlace) {
          anew[field] = ''
          continue
        }
        const day = dayOf(value)!
        const isSinceOpening = day >= dayOf(openedAt)! && day <= dayOf(now)!
        // `now` has seconds, which not every field has.
        anew[field] = isSinceOpening ? now.slice(0, (value as string).length) : value
      }
      return anew as Partial<R>
    },
    /**
     * Whether a date in `written`, such as those of a restored draft, is of another day than the date that is proposed
     * for it. `proposed` are the proposals of the form or, if it was left open overnight, those of
     * `timeAndPlaceAnew()`. Empty fields don't count, nor does the place, which names no day.
     */
    hasOtherDayThanProposed: (written: Partial<R>, proposed = proposedTimeAndPlace()) =>
      Object.entries(proposed).some(([field, value]) => {
        const text = written[field as keyof R]
        return !!text && dayOf(text) !== dayOf(value)
      }),
    fieldsToSave,
    /**
     * The fields that the form saves and that differ from the stored document. An empty text differs from a missing
     * value, so a new document sends its empty texts, too.
     */
    changes() {
      if (import.meta.env.DEV) refuseForgotten()
      return differing(fieldsToSave(), stored)
    },
    /** The fields into which a colleague may write, too, with the names by which officers know them. */
    sharedFields() {
      const all: SharedField<R>[] = [...fields()]
      const others = Object.entries<string | Omit<SharedField<R>, 'key'> | undefined>(alsoShown)
      for (const [key, labelOrField] of others) {
        const field = typeof labelOrField === 'object' ? labelOrField : { label: labelOrField ?? '' }
        all.push({ ...field, key })
      }
      return all
    },
  }
}

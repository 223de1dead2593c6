import type { DocumentState } from '@/api/case/documentApi'
import { isSame, type SharedField } from '@/components/form/bothChanges'
import type { FormField } from '@/components/form/fields'
import { isEmpty } from '@/utils/dataTool'

export type RecordWithState<R> = Partial<R> & DocumentState

/** What a form writes into its document. */
export interface SavedFields<R> {
  /** What the back end writes otherwise than the form does. */
  fromStored?: (stored: RecordWithState<R>) => Partial<RecordWithState<R>>
  /** The lines of the form: it saves their fields, unless they are hidden. */
  fields: () => FormField<R>[]
  /** What an officer reads besides, under the name that he knows it by: these are saved, too. */
  alsoShown?: { [K in keyof R & string]?: string | Omit<SharedField<R>, 'key'> }
  /** Saved with them, since it follows from them, as the codes of a party do. Other pages save the other fields. */
  alsoSaved?: (keyof R & string)[]
  /** Fields that follow from others. */
  derived?: (record: Partial<R>) => Partial<R>
}

const dayOf = (value: unknown) => /^\d{4}-\d\d-\d\d/.exec(typeof value === 'string' ? value : '')?.[0]

/** The fields of a record for which this holds. */
const only = <R extends object>(record: R, holds: (field: keyof R, value: unknown) => boolean) =>
  Object.fromEntries(
    Object.entries(record).filter(([field, value]) => holds(field as keyof R, value)),
  ) as Partial<R>

const differing = <R extends object>(record: R, other: Partial<R>) =>
  only(record, (field, value) => !isSame(value, other[field]))

/**
 * A document as it is stored, as its form first showed it, and as the officer changed it, which stands in `record`.
 * What somebody has signed or sealed is `settled`.
 */
export function documentVersions<R extends object>(
  record: { value: RecordWithState<R> },
  {
    fromStored: read,
    fields,
    alsoShown: also = {},
    alsoSaved: along = [],
    derived = () => ({}),
  }: SavedFields<R>,
  settled: () => boolean,
) {
  /** Empty for a new one. */
  let stored: RecordWithState<R> = {}
  /** The same with what the form proposed. */
  let found: RecordWithState<R> = {}
  /** What of that says where it was begun. */
  let place: Partial<R> = {}

  /** A name isn't another one because the form takes a line break off its end. */
  function asRead(answer: object) {
    const tidy = (value: unknown) => (typeof value === 'string' ? value.trimEnd() : value)
    const fresh = Object.fromEntries(Object.entries(answer).map(([field, value]) => [field, tidy(value)]))
    return { ...fresh, ...read?.(fresh as RecordWithState<R>) } as RecordWithState<R>
  }

  /**
   * Takes along what follows from the change. The case may say otherwise by now than when the document was
   * written: that alone changes nothing in it.
   */
  function write(change: Partial<R>) {
    const next = { ...record.value, ...change }
    record.value = { ...next, ...differing(derived(next), isEmpty(stored) ? {} : derived(record.value)) }
  }

  /** What the form writes, as it stands there. */
  function written() {
    const lines = fields().filter((field) => !field.hidden?.(record.value as R))
    const keys = [
      ...lines.map(({ key }) => key),
      ...along,
      ...Object.keys({ ...also, ...derived(record.value) }),
    ]
    return Object.fromEntries(keys.map((key) => [key, record.value[key as keyof R]])) as Partial<R>
  }

  /** While developing: what the officer changed, though the form neither saves it nor makes anything of it. */
  function refuseForgotten() {
    const { value } = record
    const known = [
      ...fields().map(({ key }) => key),
      ...along,
      ...Object.keys({ ...also, ...derived(value) }),
    ]
    const counts = (field: keyof R) => !isSame(derived({ ...value, [field]: found[field] }), derived(value))
    const forgotten = only(
      differing<Partial<R>>(value, found),
      (field) => !known.includes(field as never) && !counts(field),
    )
    const names = Object.keys(forgotten).join()
    if (names) throw new Error(`${names}: to be saved, it has to stand in the form's fields, or in "also"`)
  }

  /** Who takes it up again tomorrow began it today: what was proposed as its time and place stays. */
  const begun = () => only(differing(found, stored), (field, value) => field in place || !!dayOf(value))

  return {
    stored: () => stored,
    withProposals: () => found,
    write,
    /** Answers what it changed. Who only looks at a settled one finds nothing new in it. */
    propose(fields: Partial<R>, { isPlace = false } = {}) {
      if (settled()) return {}
      const before = record.value
      write(fields)
      const proposed = differing(record.value, before)
      found = { ...found, ...proposed }
      if (isPlace) place = { ...place, ...proposed }
      return proposed
    },
    /** What the back end says is no change of the officer's. */
    takeStored(answer: object) {
      stored = found = record.value = asRead(answer)
      place = {}
    },
    /** A colleague may have saved it meanwhile: what was proposed holds as long as he wrote nothing else there. */
    takeNewer(answer: object) {
      const now = asRead(answer)
      found = { ...now, ...only(found, (field) => isSame(now[field], stored[field])) }
      stored = now
      return found
    },
    begun,
    /** The same if the form, which was opened then, were opened now: its place is still to be found. */
    begunNow(then: string, now: string) {
      const anew = (text: unknown) =>
        dayOf(text) === dayOf(then) ? now.slice(0, (text as string).length) : text
      const fields = Object.entries(begun()).map(([field, text]) => [field, field in place ? '' : anew(text)])
      return Object.fromEntries(fields) as Partial<R>
    },
    /** Whether it was begun on another day than the form would say now. */
    isOfAnotherDay: (draft: Partial<R>, begunNow = begun()) =>
      Object.entries(begunNow).some(([field, now]) => dayOf(draft[field as keyof R] || now) !== dayOf(now)),
    written,
    changes() {
      if (import.meta.env.DEV) refuseForgotten()
      return differing(written(), stored)
    },
    /** What a colleague may write, too. */
    shared: (): SharedField<R>[] => [
      ...fields(),
      ...Object.entries<string | Omit<SharedField<R>, 'key'> | undefined>(also).map(([key, named]) => ({
        ...(typeof named === 'object' ? named : { label: named ?? '' }),
        key,
      })),
    ],
  }
}

import { isEmpty } from '@/utils/dataTool'

export const comparable = (value: unknown) => JSON.stringify(typeof value === 'string' ? value.trim() : value)

/** Blanks around a text don't count, because forms take them off. */
export const isSame = (one: unknown, other: unknown) => comparable(one) === comparable(other)

/** Fields that back ends write into a row by themselves, and anew with each save. */
const bookkeeping = /(id|time|status|delFlag)$/i

/**
 * What tells a row from the others of its list. An officer or an act stands in a list only once, so its id is
 * enough, whatever else the row says. Any other row is known by all that officers wrote into it.
 */
function identityOf(row: unknown) {
  if (typeof row !== 'object' || !row) return row
  const { userId, lawEhaviorId } = row as Record<string, unknown>
  const written = Object.entries(row).filter(([field, value]) => !bookkeeping.test(field) && !isEmpty(value))
  return userId || lawEhaviorId || JSON.stringify(written.sort())
}

function without(rows: unknown[], others: unknown[]) {
  const identities = others.map(identityOf)
  return rows.filter((row) => !identities.includes(identityOf(row)))
}

/** The officer's list without the rows that his colleague removed, and then the rows that the colleague added. */
function mergeLists(mine: unknown[], before: unknown[], theirs: unknown[]) {
  const removedByColleague = without(before, theirs)
  const addedByColleague = without(theirs, before)
  return [...without(mine, removedByColleague), ...without(addedByColleague, mine)]
}

/** A row that officers change in its place, such as a thing that is sealed. */
interface NamedRow {
  name: string
}

/**
 * What a row was made from: the former row that an officer changed or left alone. For an added row it is a text
 * made of its words, so that a row that both officers added counts as one.
 */
type Origin = NamedRow | string

/** Whether two rows agree in all that officers write into them. */
const hasSameWords = (row: NamedRow, other: NamedRow) => identityOf(row) === identityOf(other)

/** Rows have no lasting id, so that the former row of each has to be guessed. */
function rowsByOrigin(rows: NamedRow[], before: NamedRow[]) {
  /**
   * From the surest sign to the weakest. Each is tried with all rows before the next one, because several rows may have
   * one name. Rows that even have the same words are told apart by their places.
   */
  const signs = [
    (row: NamedRow, former: NamedRow) =>
      hasSameWords(row, former) && rows.indexOf(row) === before.indexOf(former),
    hasSameWords,
    (row: NamedRow, former: NamedRow) => row.name === former.name,
  ]
  const origins = new Map<NamedRow, NamedRow>()
  const withoutSuccessor = new Set(before)
  for (const isMadeFrom of signs)
    for (const row of rows) {
      if (origins.has(row)) continue
      const origin = [...withoutSuccessor].find((former) => isMadeFrom(row, former))
      if (!origin) continue
      origins.set(row, origin)
      withoutSuccessor.delete(origin)
    }

  const byOrigin = new Map<Origin, NamedRow>()
  for (const row of rows) {
    const origin = origins.get(row)
    if (origin) {
      byOrigin.set(origin, row)
      continue
    }
    let key = `new ${String(identityOf(row))}`
    // Two new rows of one list may have the same words.
    while (byOrigin.has(key)) key += '+'
    byOrigin.set(key, row)
  }
  return byOrigin
}

/**
 * Merges two lists row by row: each row is as the officer who changed it left it. Where both officers changed a row
 * in different ways, the list has the officer's own version, and `replaced` has the colleague's.
 */
function mergeNamedRows(mine: NamedRow[], before: NamedRow[], theirs: NamedRow[]) {
  const myRows = rowsByOrigin(mine, before)
  const theirRows = rowsByOrigin(theirs, before)
  /** The origins of the rows that were changed. A new row counts as changed, too. */
  const changedIn = (rows: Map<Origin, NamedRow>) =>
    new Set(
      [...rows.keys()].filter(
        (origin) => typeof origin === 'string' || !hasSameWords(rows.get(origin)!, origin),
      ),
    )
  const changedByMe = changedIn(myRows)
  const changedByThem = changedIn(theirRows)

  /** A row that one officer removed stays only if the other one has changed it. */
  const stays = (origin: Origin) =>
    changedByMe.has(origin) || changedByThem.has(origin) || (myRows.has(origin) && theirRows.has(origin))
  const origins = [...new Set([...myRows.keys(), ...theirRows.keys()])].filter(stays)
  const conflicting = origins.filter(
    (origin) =>
      changedByMe.has(origin) &&
      changedByThem.has(origin) &&
      !hasSameWords(myRows.get(origin)!, theirRows.get(origin)!),
  )
  return {
    // Who has changed a row has it in his list. A row that nobody has changed is in both lists.
    list: origins.map((origin) => (changedByMe.has(origin) ? myRows : theirRows).get(origin)),
    replaced: conflicting.map((origin) => theirRows.get(origin)),
  }
}

/** Each sentence with the marks and line breaks that end it. */
const sentencesOf = (text: string) => text.match(/[^。；！？\n]+[。；！？]*\n*/g) ?? []

/**
 * The sentences that a text adds to those of another one; undefined if it lacks some of the other's sentences, or has
 * them in another order.
 */
function addedSentences(text: string, other: string) {
  const expected = sentencesOf(other).map((sentence) => sentence.trim())
  const added: string[] = []
  for (const sentence of sentencesOf(text)) {
    if (sentence.trim() === expected[0]) expected.shift()
    else added.push(sentence)
  }
  return expected.length ? undefined : added.join('').trim()
}

/**
 * Whether `text` has all sentences of the `other` one in the same order, or begins with it, as when an officer has
 * typed on behind its last words. A part from within a sentence doesn't count: "不知情" doesn't contain "知情".
 */
const containsText = (text: string, other: string) =>
  text.startsWith(other.trim()) || addedSentences(text, other) !== undefined

/** Whether a text has a sentence, perhaps with further words in it: all its letters stand there in the same order. */
const keepsSentence = (text: string, sentence: string) =>
  sentencesOf(text).some((candidate) => {
    const missing = [...sentence.trim()]
    for (const character of candidate) if (character === missing[0]) missing.shift()
    return !missing.length
  })

/** Whether the officer's text still has a sentence of the former text that his colleague has removed. */
const keepsRemovedSentence = (myText: string, formerText: string, theirText: string) =>
  sentencesOf(formerText).some(
    (sentence) => keepsSentence(myText, sentence) && !keepsSentence(theirText, sentence),
  )

const filesIn = (text: unknown) => ((text as string | undefined) ?? '').split(',').filter(Boolean)

/**
 * What two officers have chosen from one list, without what either of them has removed. If only one of them has changed
 * the list, his stays as it is, with its order.
 */
export const mergeChoices = <T>(mine: T[], before: T[], theirs: T[]) =>
  mergeChanges({ chosen: mine }, { chosen: before }, { chosen: theirs }).record.chosen

/** A field that two officers may write at once. */
export interface SharedField<R> {
  key: string
  /** The name by which officers know the field. */
  label: string
  /** A `multiline` field has room for the words of both officers. */
  kind?: string
  /** The field is a text that lists files, to which each officer adds his own. */
  listsFiles?: boolean
  /**
   * How an officer reads a row of a list. A list with this function is merged row by row, and its rows need a `name`.
   */
  rowText?(row: never): string
  /** How an officer reads the value, if not as it is. */
  shown?(value: never, record: R): string
  /**
   * The value has a meaning only as a whole, like the position of a picked option or the two days of a period. So even
   * a list isn't merged, and 0 isn't empty: the officer is asked before he replaces any value of a colleague's.
   */
  countsAsWhole?: boolean
}

/**
 * Merges what the officer changed (`mine`) into the record that a colleague has saved meanwhile (`theirs`); `before` is
 * the record from which both started. `merged` names the text fields that the officer has to read before he saves: both
 * texts were joined, the colleague's first, or the colleague's says all that the officer's says. `conflicts` names the
 * fields in which the officer's value replaces a colleague's.
 */
export function mergeChanges<R extends object>(mine: R, before: R, theirs: R, fields: SharedField<R>[] = []) {
  const merged: SharedField<R>[] = []
  const conflicts: SharedField<R>[] = []

  function mergeList(
    field: SharedField<R> | undefined,
    myList: unknown[],
    formerList: unknown,
    theirList: unknown,
  ) {
    const formerRows = (formerList ?? []) as unknown[]
    const theirRows = (theirList ?? []) as unknown[]
    const rowText = field?.rowText
    if (!rowText) return mergeLists(myList, formerRows, theirRows)
    const { list, replaced } = mergeNamedRows(
      myList as NamedRow[],
      formerRows as NamedRow[],
      theirRows as NamedRow[],
    )
    const replacedText = replaced.map((row) => rowText(row as never)).join('、')
    if (replaced.length) conflicts.push({ ...field, shown: () => replacedText })
    return list
  }

  /**
   * Answers the officer's own text if that is enough. Otherwise it answers both texts joined, or the colleague's if
   * that says all, and notes the field in `merged`, so that the officer reads it first.
   */
  function mergeText(field: SharedField<R>, myText: string, formerText: string, theirText: string) {
    // The officer's text is enough if it says all that the colleague's says, and nothing that the colleague removed.
    const saysAllOfTheirs = containsText(myText, theirText)
    if (saysAllOfTheirs && !keepsRemovedSentence(myText, formerText, theirText)) return myText
    merged.push(field)
    // The colleague's text already says all that the officer's says, so nothing is added to it.
    if (containsText(theirText, myText)) return theirText
    // If both texts still have all former sentences, only the officer's new ones are added to the colleague's text.
    // Otherwise his whole text is added, because parts of it would say nothing alone.
    const hasColleagueKeptAll = containsText(theirText, formerText)
    const added = hasColleagueKeptAll ? addedSentences(myText, formerText) : undefined
    return [theirText, added ?? myText].filter(Boolean).join('\n')
  }

  /** The value of a field that the officer has changed. */
  function mergeField(name: string, myValue: unknown) {
    const formerValue: unknown = before[name as keyof R]
    const theirValue: unknown = theirs[name as keyof R]
    const isChangedByColleague = !isSame(formerValue, theirValue)
    if (!isChangedByColleague || isSame(myValue, theirValue)) return myValue

    const field = fields.find(({ key }) => key === name)
    if (field?.countsAsWhole) {
      if ((theirValue ?? '') !== '') conflicts.push(field)
      return myValue
    }
    if (field?.listsFiles)
      return mergeLists(filesIn(myValue), filesIn(formerValue), filesIn(theirValue)).join()
    if (Array.isArray(myValue)) return mergeList(field, myValue, formerValue, theirValue)
    // The officer doesn't know a field that `fields` doesn't list: mostly its value is worked out from other fields. So
    // he isn't asked about it.
    if (!field) return myValue
    if (field.kind === 'multiline')
      return mergeText(field, String(myValue ?? ''), String(formerValue ?? ''), String(theirValue ?? ''))
    // He isn't asked where the colleague has nothing to lose. `isEmpty` also takes 0 and false for empty: they may be
    // defaults that nobody chose.
    if (!isEmpty(theirValue)) conflicts.push(field)
    return myValue
  }

  const record = { ...theirs } as Record<string, unknown>
  for (const [name, value] of Object.entries(mine))
    if (!isSame(value, before[name as keyof R])) record[name] = mergeField(name, value)
  return { record: record as R, merged, conflicts }
}

import { refuse } from '../../server/answer'
import { collection } from '../../server/collection'
import type { Account } from '../accounts'
import type { CaseDocuments, StoredDocument } from './caseDocuments'

/**
 * Rows inside a document, such as its products. They stand in the document's own record, so that its paper
 * and its signatures follow from that alone; beside it is kept which document a row belongs to.
 */
export function documentLines<R extends object, F extends keyof R & string, L extends object>(
  name: string,
  documents: () => CaseDocuments<R>,
  field: F,
  /** Of a row: its id, and the id of its document. */
  [idField, ownerField]: [keyof L & string, keyof L & string],
  samples: () => StoredDocument<R>[] = () => [],
) {
  const owners = collection<{ id: string; documentId: string; unitId: string }>(`lines.${name}`, () =>
    samples().flatMap((record) =>
      linesOf(record).map((line) => ({ id: idOf(line), documentId: record.id, unitId: record.unitId })),
    ),
  )
  const idOf = (line: L) => String(line[idField] ?? '')
  const linesOf = (record: Partial<R>) => (record[field] ?? []) as unknown as L[]

  function ownerOf(lineId: string, user: Account) {
    const owner = owners.get(lineId) ?? refuse('记录不存在')
    const { record } = documents().read(owner.documentId, user)
    const line = linesOf(record).find((one) => idOf(one) === lineId) ?? refuse('记录不存在')
    return { documentId: owner.documentId, record, line }
  }

  const write = (documentId: string, lines: L[], user: Account) =>
    linesOf(documents().save({ id: documentId, [field]: lines } as unknown as Partial<R>, user))

  /** Gives new rows their ids; to be called with the rows that a document is saved with. */
  const withIds = (lines: L[], documentId: string, unitId: string): L[] =>
    lines.map((line) => {
      const known = owners.get(idOf(line))
      const id = known?.documentId === documentId ? known.id : owners.save({ documentId, unitId }).id
      return { ...line, [idField]: id, [ownerField]: documentId }
    })

  /** Changes rows and adds new ones; answers them in the order in which they came. */
  function saveAll(documentId: string, sent: Partial<L>[], user: Account): L[] {
    const { record } = documents().read(documentId, user)
    const known = linesOf(record)
    const isKnown = (line: Partial<L>) => known.some((one) => idOf(one) === idOf(line as L))
    if (sent.some((line) => line[idField] && !isKnown(line))) refuse('记录不存在')
    const given = withIds(sent as L[], documentId, record.unitId)
    const changed = known.map((line) => ({ ...line, ...given.find((one) => idOf(one) === idOf(line)) }))
    const saved = write(documentId, [...changed, ...given.filter((line) => !isKnown(line))], user)
    return given.map((line) => saved.find((one) => idOf(one) === idOf(line))!)
  }

  return {
    withIds,
    list: (documentId: string, user: Account) => linesOf(documents().read(documentId, user).record),
    detail: (lineId: string, user: Account) => ownerOf(lineId, user).line,
    saveAll,
    save(sent: Partial<L>, user: Account): L {
      const id = String(sent[idField] ?? '')
      return saveAll(id ? ownerOf(id, user).documentId : String(sent[ownerField] ?? ''), [sent], user)[0]
    },
    remove(lineId: string, user: Account) {
      const { documentId, record } = ownerOf(lineId, user)
      write(
        documentId,
        linesOf(record).filter((line) => idOf(line) !== lineId),
        user,
      )
      owners.remove(lineId)
    },
    /** With a document go its rows. */
    removeAll: (documentId: string) =>
      owners.remove(owners.filter((one) => one.documentId === documentId).map((one) => one.id)),
  }
}

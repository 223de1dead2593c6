import { refuse } from '../../server/answer'
import { collection } from '../../server/collection'
import type { Account } from '../accounts'
import type { CaseDocuments } from './caseDocuments'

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
) {
  const owners = collection<{ id: string; documentId: string; unitId: string }>(`lines.${name}`, () => [])
  const idOf = (line: L) => String(line[idField] ?? '')
  const linesOf = (record: Partial<R>) => (record[field] ?? []) as unknown as L[]

  function ownerOf(lineId: string, user: Account) {
    const owner = owners.get(lineId) ?? refuse('记录不存在')
    const { record } = documents().read(owner.documentId, user)
    const line = linesOf(record).find((one) => idOf(one) === lineId) ?? refuse('记录不存在')
    return { documentId: owner.documentId, record, line }
  }

  const write = (documentId: string, lines: L[], user: Account) =>
    documents().save({ id: documentId, [field]: lines } as unknown as Partial<R>, user)

  return {
    /** Gives new rows their ids; to be called with the rows that a document is saved with. */
    named: (lines: L[], documentId: string, unitId: string): L[] =>
      lines.map((line) => {
        const known = owners.get(idOf(line))
        const id = known?.documentId === documentId ? known.id : owners.save({ documentId, unitId }).id
        return { ...line, [idField]: id, [ownerField]: documentId }
      }),
    list: (documentId: string, user: Account) => linesOf(documents().read(documentId, user).record),
    detail: (lineId: string, user: Account) => ownerOf(lineId, user).line,
    save(sent: Partial<L>, user: Account): L {
      const id = String(sent[idField] ?? '')
      const documentId = id ? ownerOf(id, user).documentId : String(sent[ownerField] ?? '')
      const lines = linesOf(documents().read(documentId, user).record)
      const next = id
        ? lines.map((line) => (idOf(line) === id ? { ...line, ...sent } : line))
        : [...lines, sent as L]
      const saved = linesOf(write(documentId, next, user))
      return saved.find((line) => idOf(line) === id) ?? saved.at(-1)!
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
    removed: (documentId: string) =>
      owners.remove(owners.filter((one) => one.documentId === documentId).map((one) => one.id)),
  }
}

import { refuse } from '../../server/answer'
import { collection } from '../../server/collection'
import { writeWithoutNoting } from '../../server/transaction'
import type { Account } from '../accounts'
import type { CaseDocuments, StoredDocument } from './caseDocuments'

/**
 * Handles the lines inside documents of a kind: its products, or the questions of an inquiry. They are stored in the
 * document's own record, so that they stand on its paper and a change of them removes its signatures. Since the app
 * asks for a line by the line's id alone, a collection beside them says to which document each line belongs.
 */
export function documentLines<R extends object, F extends keyof R & string, L extends object>(
  name: string,
  /** A function, because the documents are declared after their lines. */
  documents: () => CaseDocuments<R>,
  /** The field of a document that holds its lines. */
  field: F,
  /** The fields of a line that hold its id (`idField`) and the id of its document (`ownerField`). */
  { idField, ownerField }: { idField: keyof L & string; ownerField: keyof L & string },
  samples: () => StoredDocument<R>[] = () => [],
) {
  const idOf = (line: Partial<L>) => String(line[idField] ?? '')
  const linesOf = (document: Partial<R>) => (document[field] ?? []) as unknown as L[]

  /** The document of each line, by the line's id. Nothing reads the `unitId`: rights are checked by the document. */
  const owners = collection<{ id: string; documentId: string; unitId: string }>(`lines.${name}`, () =>
    samples().flatMap((document) =>
      linesOf(document).map((line) => ({ id: idOf(line), documentId: document.id, unitId: document.unitId })),
    ),
  )

  /** Ends the operation if the officer is of another unit. */
  function requireLine(lineId: string, user: Account) {
    const { documentId } = owners.get(lineId) ?? refuse('记录不存在')
    const { record } = documents().read(documentId, user)
    const line = linesOf(record).find((one) => idOf(one) === lineId) ?? refuse('记录不存在')
    return { documentId, record, line }
  }

  /** Answers the lines as they are stored now. */
  function replaceLines(documentId: string, lines: L[], user: Account) {
    const change = { id: documentId, [field]: lines } as unknown as Partial<R>
    return linesOf(documents().save(change, user))
  }

  /**
   * Gives a new id to each line whose id doesn't belong to this document, and stores to which document the new id
   * belongs.
   */
  const withIds = (lines: L[], documentId: string, unitId: string): L[] =>
    lines.map((line) => {
      const owner = owners.get(idOf(line))
      const id = owner?.documentId === documentId ? owner.id : owners.save({ documentId, unitId }).id
      return { ...line, [idField]: id, [ownerField]: documentId }
    })

  /** Changes the lines that have an id and adds the others. Answers them in the order in which they were sent. */
  function saveAll(documentId: string, sent: Partial<L>[], user: Account): L[] {
    const { record } = documents().read(documentId, user)
    const storedLines = linesOf(record)
    const isStored = (line: Partial<L>) => storedLines.some((one) => idOf(one) === idOf(line))
    if (sent.some((line) => line[idField] && !isStored(line))) refuse('记录不存在')

    const sentWithIds = withIds(sent as L[], documentId, record.unitId)
    const changed = storedLines.map((line) => ({
      ...line,
      ...sentWithIds.find((one) => idOf(one) === idOf(line)),
    }))
    const added = sentWithIds.filter((line) => !isStored(line))
    const saveDocument = () => replaceLines(documentId, [...changed, ...added], user)
    // If the answer to a request is lost, the app sends the request again. If the officer has changed the document in
    // between, the back end would do the request a second time (`repeated.ts`), and add its lines twice. So for a
    // request that only adds lines, the change of the document isn't noted. The request is remembered all the same,
    // because `withIds` has stored a record for each new line.
    const onlyAdds = added.length === sentWithIds.length
    const savedLines = onlyAdds ? writeWithoutNoting(saveDocument) : saveDocument()
    // The document may sort its lines when it is saved, so each sent one is looked up by its id.
    return sentWithIds.map((line) => savedLines.find((one) => idOf(one) === idOf(line))!)
  }

  return {
    withIds,
    list: (documentId: string, user: Account) => linesOf(documents().read(documentId, user).record),
    detail: (lineId: string, user: Account) => requireLine(lineId, user).line,
    saveAll,
    /** Changes one line, or adds it if it has no id. */
    save(sent: Partial<L>, user: Account): L {
      const lineId = idOf(sent)
      const documentId = lineId ? requireLine(lineId, user).documentId : String(sent[ownerField] ?? '')
      return saveAll(documentId, [sent], user)[0]
    },
    remove(lineId: string, user: Account) {
      const { documentId, record } = requireLine(lineId, user)
      const others = linesOf(record).filter((line) => idOf(line) !== lineId)
      replaceLines(documentId, others, user)
      owners.remove(lineId)
    },
    /** Runs when a document is deleted. Its lines go with its record, and only their ids are left to remove. */
    forgetIds(documentId: string) {
      const linesOfDocument = owners.filter((one) => one.documentId === documentId)
      owners.remove(linesOfDocument.map((one) => one.id))
    },
  }
}

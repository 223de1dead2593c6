import { markOf, printed, type Paper } from '../../documents/papers/paper'
import { removeStored, storedPlace, storeFile } from '../../server/files'

/** The file of a document, for which paper it was made, and whether somebody had signed that. */
export interface KeptPaper {
  address: string
  mark: string
  signed: boolean
}

/** A file is replaced until somebody has signed it; what was signed stays as it was. */
export async function keptPaper(made: Paper, name: string, signed: boolean, former?: KeptPaper) {
  const mark = markOf(made)
  if (former?.mark === mark) return former
  const address = storeFile(await printed(made), `${name}.pdf`, 'documents')
  if (former && !former.signed) removeStored(storedPlace(former.address))
  return { address, mark, signed }
}

/** For the unit's printed forms: made anew each time, and kept by nobody. */
export const paperOnForm = async (made: Paper, name: string) =>
  storeFile(await printed(made, { onForm: true }), `${name}.pdf`, 'documents')

import {
  asSigned,
  isSigned,
  hasAllPictures,
  hashOfPaper,
  paperPdf,
  overprintPdf,
  type Paper,
} from '../../documents/papers/paper'
import { unprintableSigns } from '../../documents/letters'
import { refuse } from '../../server/answer'
import { readStoredFile, removeStoredFile, storedPath, storeFile } from '../../server/files'

/** The file of a document, and for which paper it was made. */
export interface KeptPaper {
  address: string
  mark: string
  signed: boolean
  /** No picture was missing when it was made. */
  whole?: boolean
}

/** What no font can print is named before anybody is asked to sign. */
export function printable(paper: Paper) {
  const lacking = isSigned(paper) ? [] : unprintableSigns(JSON.stringify(paper))
  return lacking.length ? refuse(`“${lacking.join('')}”无法打印，请更换后再预览`) : paper
}

/** A file is replaced until somebody has signed it; what was signed keeps its `words`. */
export async function keptPaper(
  made: Paper,
  name: string,
  { file: former, words }: { file?: KeptPaper; words?: Paper },
): Promise<KeptPaper> {
  const paper = asSigned(words, made)
  const signed = isSigned(paper)
  const mark = hashOfPaper(paper)
  const same = former?.mark === mark
  if (same && former.whole) return former
  // Signed before words were kept, or perhaps with a picture missing.
  if (former && (same || (!words && signed && former.signed)))
    if (hasAllPictures(await readStoredFile(storedPath(former.address)), paper))
      return { ...former, mark, whole: true }
  const file = await paperPdf(paper)
  const whole = hasAllPictures(file, paper)
  const address = storeFile(file, `${name}.pdf`, 'documents')
  if (former && !(former.signed && former.whole)) removeStoredFile(storedPath(former.address))
  return { address, mark, signed, whole }
}

/** For the unit's printed forms, which are the paper of an empty record: made anew each time, kept by nobody. */
export const paperOnForm = async (made: Paper, form: Paper, name: string) =>
  storeFile(await overprintPdf(made, form), `${name}.pdf`, 'documents')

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
export interface PaperFile {
  address: string
  mark: string
  signed: boolean
  /** No picture was missing when it was made. */
  whole?: boolean
}

/** Refuses a paper with letters that no font can print, before anybody is asked to sign it. */
export function refuseUnlessPrintable(paper: Paper) {
  if (isSigned(paper)) return
  const letters = unprintableSigns(JSON.stringify(paper))
  if (letters.length) refuse(`“${letters.join('')}”无法打印，请更换后再预览`)
}

/** A file is replaced until somebody has signed it; what was signed keeps its `words`. */
export async function storePaper(
  made: Paper,
  name: string,
  { file: former, words }: { file?: PaperFile; words?: Paper },
): Promise<PaperFile> {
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

import {
  asSigned,
  isSignedOrSealed,
  hasAllPictures,
  hashOfPaper,
  paperPdf,
  overprintPdf,
  type Paper,
} from '../../documents/papers/paper'
import { unprintableSigns } from '../../documents/textLines'
import { refuse } from '../../server/answer'
import { readStoredFile, removeStoredFile, storedPath, storeFile } from '../../server/files'

export interface PaperFile {
  address: string
  /**
   * The hash of the paper for which this file was last answered. A file that was signed long ago may be worded
   * otherwise than that paper.
   */
  mark: string
  /** Whether the file shows a signature or the seal. */
  signed: boolean
  /** Whether the file shows all pictures of its paper. Missing for files of earlier versions. */
  whole?: boolean
}

/**
 * Refuses a paper with letters that no font can print, before anybody is asked to sign it. Once it is signed or sealed,
 * it is never refused.
 */
export function refuseUnlessPrintable(paper: Paper) {
  if (isSignedOrSealed(paper)) return
  const letters = unprintableSigns(JSON.stringify(paper))
  if (letters.length) refuse(`“${letters.join('')}”无法打印，请更换后再预览`)
}

/**
 * Answers the file of a paper. `currentPaper` is made from the record as it is now. `signedPaper` was stored when it
 * was signed, and its words stay. The former file is answered again if the paper hasn't changed, or if the signed words
 * stand nowhere else. Otherwise a new file is made, and the former one is removed unless it proves what was signed.
 */
export async function storePaper(
  currentPaper: Paper,
  name: string,
  { file: former, words: signedPaper }: { file?: PaperFile; words?: Paper },
): Promise<PaperFile> {
  const paper = asSigned(signedPaper, currentPaper)
  const signed = isSignedOrSealed(paper)
  const mark = hashOfPaper(paper)
  const isSame = former?.mark === mark
  if (isSame && former.whole) return former
  // Papers that were signed before the back end stored their words have only their file to show them.
  const onlyFormerHasSignedWords = !signedPaper && signed && former?.signed
  if (former && (isSame || onlyFormerHasSignedWords)) {
    // A picture may have been missing when the former file was made, so the pictures in it are counted.
    const formerFile = await readStoredFile(storedPath(former.address))
    if (formerFile && hasAllPictures(formerFile, paper)) return { ...former, mark, whole: true }
  }
  const file = await paperPdf(paper)
  const whole = hasAllPictures(file, paper)
  const address = storeFile(file, `${name}.pdf`, 'documents')
  // A signed file stays as a proof unless a picture is missing in it. Older files don't say, so they stay, too.
  const isProof = former?.signed && former.whole !== false
  if (former && !isProof) removeStoredFile(storedPath(former.address))
  return { address, mark, signed, whole }
}

/**
 * Makes the sheet that a printer puts over the unit's printed form: only what `paper` says beyond the empty `form`.
 * It is made anew for each request, and no record names its file.
 */
export const storeOverprint = async (paper: Paper, form: Paper, name: string) =>
  storeFile(await overprintPdf(paper, form), `${name}.pdf`, 'documents')

import { createHash } from 'node:crypto'
import { refuse } from '../../server/answer'
import { readStoredFile, storedPath } from '../../server/files'
import { pictureForPaper } from '../pictures'
import { makeOverprintPdf, makePdf, type Block, type DocumentDescription } from '../pdf'
import { timeText } from './parts'

/**
 * A document as it is made from its record. Pictures are still named by the address of their file. Signed papers are
 * stored like this: whoever renames a field of a block or of a sentence reads the old name, too.
 */
export type Paper = DocumentDescription<string>

/** The fields of blocks that change when somebody signs or seals the paper. */
const signingFields = ['signatures', 'date', 'seal']

const hash = (text: string) => createHash('sha1').update(text).digest('hex')

/**
 * A hash of what the signatures stand for: the words of the paper, and what each signer declares. It stays the same
 * when somebody only signs or seals the paper.
 */
export const hashOfWords = (paper: Paper) =>
  hash(JSON.stringify(paper, (key, value: unknown) => (signingFields.includes(key) ? undefined : value)))

/** A hash that changes with the words and also with each signature. */
export const hashOfPaper = (paper: Paper) => hash(JSON.stringify(paper))

/** Lines to sign on have a `label`, and the `closing` has the seal. */
export const isSignedOrSealed = (paper: Paper) =>
  paper.blocks.some((one) => ('label' in one && one.signatures?.length) || ('closing' in one && one.seal))

/**
 * The paper to be stored with a new signature or seal. `paperBefore` is made from the record without it, `paperAfter`
 * from the record with it. If somebody had signed or sealed before, the words of `storedPaper` stay as they were
 * signed, because later versions of this system may word the same record otherwise.
 */
export function paperAtSigning(paperBefore: Paper, storedPaper: Paper | undefined, paperAfter: Paper) {
  // If nobody has signed or sealed yet, or the signatures were removed since, the stored words don't count.
  const signedPaper = isSignedOrSealed(paperBefore) ? storedPaper : undefined
  return asSigned(signedPaper, paperAfter)
}

/**
 * Writes the day of signing behind each signature, unless the line has a day already. `signedOn` has that day by the
 * address of the signature's picture. The papers that come here have one signature on each line.
 */
export const withSigningDays = (paper: Paper, signedOn: Record<string, string> = {}): Paper => ({
  ...paper,
  blocks: paper.blocks.map((one) => {
    if (!('label' in one) || one.date) return one
    const [signature = ''] = one.signatures ?? []
    const day = signedOn[signature]
    return day ? { ...one, date: timeText(day) } : one
  }),
})

/**
 * The paper with empty lines to sign on. What the signers declared and the days of signing are removed with the
 * signatures, since whoever signs again may declare something else.
 */
export const withoutSignatures = (paper: Paper): Paper => ({
  ...paper,
  blocks: paper.blocks.map((one) => ('label' in one ? { label: one.label } : one)),
})

/** Whether two blocks are the same line to sign on, or both the closing of their paper. */
function isSameSigningBlock(one: Block<string>, other: Block<string>) {
  if ('label' in one) return 'label' in other && one.label === other.label
  return 'closing' in one && 'closing' in other
}

/**
 * The words of `signedPaper`, as they were signed, with the signatures and the seal of `currentPaper`. If the current
 * paper has neither, or no signed one is stored, the current paper is answered as it is.
 */
export function asSigned(signedPaper: Paper | undefined, currentPaper: Paper): Paper {
  if (!signedPaper || !isSignedOrSealed(currentPaper)) return currentPaper
  /** The blocks of the current paper that have found no place yet among the signed words. */
  const unplacedBlocks = currentPaper.blocks.filter((one) => 'label' in one || 'closing' in one)
  const blocks = signedPaper.blocks.map((block) => {
    const index = unplacedBlocks.findIndex((one) => isSameSigningBlock(one, block))
    if (index < 0) return block
    const [current] = unplacedBlocks.splice(index, 1)
    if ('closing' in block && 'closing' in current)
      // Some closings have no `date`: their day is one of the `closing` lines, and stays there as it was signed.
      return { ...block, ...(block.date && { date: current.date }), seal: current.seal }
    // `current` is always of the same kind as `block`. Only TypeScript needs this test.
    if (!('label' in block && 'label' in current)) return block
    const { signatures = [], says: signedDeclaration } = block
    // The declaration (`says`) stays as long as its signature does. The `opinion` comes from the current paper, because
    // the record stores it together with the signature.
    const isSameSignature = signatures.length && signatures.join() === current.signatures?.join()
    return isSameSignature ? { ...current, says: signedDeclaration } : current
  })
  // What is left are lines to sign on whose label has changed since. They are added if they have a signature that isn't
  // shown yet.
  const shownSignatures = new Set(blocks.flatMap((one) => ('label' in one && one.signatures) || []))
  const added = unplacedBlocks.filter(
    (one) => 'label' in one && one.signatures?.some((sign) => !shownSignatures.has(sign)),
  )
  return { ...signedPaper, blocks: [...blocks, ...added] }
}

async function readPictureAt(address: string) {
  const file = await readStoredFile(storedPath(address))
  return file && pictureForPaper(file)
}

/** Missing pictures are left out. */
async function readPicturesAt(addresses: string[]) {
  const pictures = await Promise.all(addresses.map(readPictureAt))
  return pictures.filter((one) => one !== undefined)
}

/** Whether the PDF that was made of a paper shows all its pictures. A picture may have been missing at that time. */
export function hasAllPictures(file: Buffer, paper: Paper) {
  const content = file.toString('latin1')
  const count = (part: string) => content.split(part).length - 1
  const expected = paper.blocks.map((one) => {
    if ('photos' in one) return one.photos.length
    if ('label' in one) return one.signatures?.length ?? 0
    return 'closing' in one && one.seal ? 1 : 0
  })
  // A PDF stores a transparent picture as two images, of which the second one is named by "SMask".
  const shown = count('/Subtype /Image') - count('/SMask ')
  return shown >= expected.reduce((sum, some) => sum + some, 0)
}

async function withPictures(block: Block<string>): Promise<Block> {
  if ('photos' in block) {
    const photos = await Promise.all(
      block.photos.map(async (one) => ({ ...one, picture: await readPictureAt(one.picture) })),
    )
    return { photos: photos.flatMap((one) => (one.picture ? { ...one, picture: one.picture } : [])) }
  }
  if ('label' in block) return { ...block, signatures: await readPicturesAt(block.signatures ?? []) }
  if ('closing' in block) return { ...block, seal: block.seal ? await readPictureAt(block.seal) : undefined }
  return block
}

/** In characters, some 150 pages. While a paper is drawn, the server answers nobody else. */
const LONGEST = 100_000

export const requireNotTooLong = (paper: Paper) =>
  JSON.stringify(paper).length > LONGEST ? refuse('文书内容过长，请精简后再试') : paper

async function paperWithPictures(paper: Paper) {
  return { ...requireNotTooLong(paper), blocks: await Promise.all(paper.blocks.map(withPictures)) }
}

export const paperPdf = async (paper: Paper) => makePdf(await paperWithPictures(paper))

/**
 * The values of a paper, to be printed into the unit's ready form. `emptyPaper` is the same paper of an empty record:
 * it shows where the form has its gaps.
 */
export const overprintPdf = async (paper: Paper, emptyPaper: Paper) =>
  makeOverprintPdf(await paperWithPictures(paper), await paperWithPictures(emptyPaper))

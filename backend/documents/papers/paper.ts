import { createHash } from 'node:crypto'
import { refuse } from '../../server/answer'
import { readStoredFile, storedPath } from '../../server/files'
import { pictureForPaper } from '../pictures'
import { makeOverprintPdf, makePdf, type Block, type DocumentDescription } from '../pdf'
import { dateText } from './parts'

/** A document of a case as its record alone makes it; pictures are named by the address of their file. */
export type Paper = DocumentDescription<string>

/** What comes with a signature or the seal. */
const signing = ['signatures', 'date', 'seal']

const hash = (text: string) => createHash('sha1').update(text).digest('hex')

/** What the paper says, whoever signed or sealed it: a signature holds for exactly this. */
export const hashOfWords = (paper: Paper) =>
  hash(JSON.stringify(paper, (key, value: unknown) => (signing.includes(key) ? undefined : value)))

export const hashOfPaper = (paper: Paper) => hash(JSON.stringify(paper))

export const isSigned = (paper: Paper) =>
  paper.blocks.some((one) => ('label' in one && one.signatures?.length) || ('closing' in one && one.seal))

/**
 * The words that a paper keeps, to be stored with each signature and seal: those that were first signed.
 * Later versions of this system may draw the same record with others.
 */
export const signedWords = (before: Paper, kept: Paper | undefined, now: Paper) =>
  isSigned(before) && kept ? asSigned(kept, now) : now

/** The day beside each signature whose record doesn't name it. */
export const withSigningDays = (paper: Paper, signedOn: Record<string, string> = {}): Paper => ({
  ...paper,
  blocks: paper.blocks.map((one) => {
    const day = 'label' in one && !one.date && signedOn[one.signatures?.[0] ?? '']
    return day ? { ...one, date: dateText(day) } : one
  }),
})

/** Whoever signs it anew may say something else. */
export const withoutSignatures = (paper: Paper): Paper => ({
  ...paper,
  blocks: paper.blocks.map((one) => ('label' in one ? { label: one.label } : one)),
})

/** The paper in the words that were signed, with all signatures and the seal that it has by now. */
export function asSigned(words: Paper | undefined, now: Paper): Paper {
  if (!words || !isSigned(now)) return now
  const lines = now.blocks.filter((one) => 'label' in one || 'closing' in one)
  const blocks = words.blocks.map((block) => {
    const at = lines.findIndex((one) =>
      'label' in one ? 'label' in block && one.label === block.label : 'closing' in block,
    )
    if (at < 0) return block
    const [line] = lines.splice(at, 1)
    if ('closing' in block && 'closing' in line)
      // Some were signed with their day among the words.
      return { ...block, ...(block.date && { date: line.date }), seal: line.seal }
    if (!('label' in block && 'label' in line)) return block
    const { label, signatures = [], says } = block
    const known = signatures.length && signatures.join() === line.signatures?.join()
    return { ...line, label, ...(known && { says }) }
  })
  // A line that is called otherwise by now still stands in those words with its signatures.
  const known = new Set(blocks.flatMap((one) => ('label' in one && one.signatures) || []))
  const later = lines.filter((one) => 'label' in one && one.signatures?.some((sign) => !known.has(sign)))
  return { ...words, blocks: [...blocks, ...later] }
}

async function picture(address: string) {
  const file = await readStoredFile(storedPath(address))
  return file && pictureForPaper(file)
}

async function pictures(addresses: string[]) {
  const found = await Promise.all(addresses.map(picture))
  return found.filter((one) => one !== undefined)
}

/** Whether a file that was made of it shows all its pictures; a transparent one is stored in two parts. */
export function hasAllPictures(file: Buffer | undefined, paper: Paper) {
  const count = (part: string) => (file?.toString('latin1').split(part).length ?? 1) - 1
  const belong = paper.blocks.map((one) => {
    if ('photos' in one) return one.photos.length
    if ('label' in one) return one.signatures?.length ?? 0
    return 'closing' in one && one.seal ? 1 : 0
  })
  return count('/Subtype /Image') - count('/SMask ') >= belong.reduce((sum, some) => sum + some, 0)
}

async function withPictures(block: Block<string>): Promise<Block> {
  if ('photos' in block) {
    const photos = await Promise.all(
      block.photos.map(async (one) => ({ ...one, picture: await picture(one.picture) })),
    )
    return { photos: photos.flatMap((one) => (one.picture ? { ...one, picture: one.picture } : [])) }
  }
  if ('label' in block) return { ...block, signatures: await pictures(block.signatures ?? []) }
  if ('closing' in block) return { ...block, seal: block.seal ? await picture(block.seal) : undefined }
  return block
}

/** Signs, some 150 pages: while a paper is drawn, nobody else gets an answer. */
const LONGEST = 100_000

export const requireFairLength = (paper: Paper) =>
  JSON.stringify(paper).length > LONGEST ? refuse('文书内容过长，请精简后再试') : paper

async function whole(paper: Paper) {
  return { ...requireFairLength(paper), blocks: await Promise.all(paper.blocks.map(withPictures)) }
}

export const paperPdf = async (paper: Paper) => makePdf(await whole(paper))

/** For the unit's printed forms, which are the same paper of an empty record. */
export const overprintPdf = async (paper: Paper, form: Paper) =>
  makeOverprintPdf(await whole(paper), await whole(form))

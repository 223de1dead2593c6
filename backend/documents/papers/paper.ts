import { createHash } from 'node:crypto'
import { readStored, storedPlace } from '../../server/files'
import { makePdf, type Block, type DocumentDescription } from '../pdf'

/** A document of a case as its record alone makes it; pictures are named by the address of their file. */
export type Paper = DocumentDescription<string>

export const ORGAN_SEAL = 'seal'

const signing = ['signatures', 'date', 'seal']

const hash = (text: string) => createHash('sha1').update(text).digest('hex')

/** What the paper says, whoever signed or sealed it: a signature holds for exactly this. */
export const wordsOf = (paper: Paper) =>
  hash(JSON.stringify(paper, (key, value: unknown) => (signing.includes(key) ? undefined : value)))

export const markOf = (paper: Paper) => hash(JSON.stringify(paper))

const picture = (address: string) => readStored(storedPlace(address))

async function pictures(addresses: string[]) {
  const found = await Promise.all(addresses.map(picture))
  return found.filter((one) => one !== undefined)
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

export async function printed(paper: Paper, how?: { onForm?: boolean }) {
  return makePdf({ ...paper, blocks: await Promise.all(paper.blocks.map(withPictures)) }, how)
}

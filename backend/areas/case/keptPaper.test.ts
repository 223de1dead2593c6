import { createCanvas } from '@napi-rs/canvas'
import { expect, it } from 'vitest'
import { paperAtSigning, type Paper } from '../../documents/papers/paper'
import { drawSignature } from '../../documents/pictures'
import {
  fileAddress,
  lazyFile,
  readStoredFile,
  removeStoredFile,
  storedPath,
  storeFile,
} from '../../server/files'
import { readPaper } from '../../server/testing'
import { storePaper } from './keptPaper'

const sign = (name: string) => storeFile(drawSignature(name), '签名.png', 'evidenceSign')

it('a signed paper keeps its words when a later version prints other ones, and takes further signatures', async () => {
  const party = sign('罗满仓')
  const witness = sign('钱小满')
  /**
   * The paper as one version of this system prints it. Versions differ in the words of the text, of the label before
   * the signature, and of the declaration beside it.
   */
  const paperOf = (words: string, partySignature?: string, witnessSignature?: string): Paper => ({
    title: '笔录',
    blocks: [
      { text: words },
      {
        label: `当事人${words === '原文' ? '签名' : '签字'}：`,
        signatures: partySignature ? [partySignature] : [],
        says: partySignature && `${words}情况属实`,
      },
      { label: '见证人签名：', signatures: witnessSignature ? [witnessSignature] : [] },
      { closing: ['青穗市农业农村局'] },
    ],
  })

  // The party signs. A later version of the system still answers the signed file.
  const beforeParty = paperOf('原文')
  const afterParty = paperOf('原文', party)
  const signedPaper = paperAtSigning(beforeParty, undefined, afterParty)
  const signedFile = await storePaper(afterParty, '笔录', { words: signedPaper })
  expect(await storePaper(paperOf('新文', party), '笔录', { words: signedPaper, file: signedFile })).toBe(
    signedFile,
  )
  // Papers that were signed before this system stored their words stay as they are, too.
  expect((await storePaper(paperOf('新文', party), '笔录', { file: signedFile })).address).toBe(
    signedFile.address,
  )

  // The witness signs, too. The new file has the words that the party has signed, and the former file stays stored,
  // even if it is an older one that doesn't say whether all its pictures are in it (`whole`).
  const { whole: _, ...olderFile } = signedFile
  const beforeWitness = paperOf('新文', party)
  const afterWitness = paperOf('新文', party, witness)
  const bothSigned = paperAtSigning(beforeWitness, signedPaper, afterWitness)
  const fileWithBoth = await storePaper(paperOf('再新', party, witness), '笔录', {
    words: bothSigned,
    file: olderFile,
  })
  const { text, pictures } = await readPaper(fileWithBoth.address)
  expect(text).toMatch(/^笔录原文.*原文情况属实/)
  expect(pictures).toBe(2)
  expect(await readStoredFile(storedPath(signedFile.address))).toBeDefined()

  // Without any signature the paper has its present words again.
  const unsignedFile = await storePaper(paperOf('改过'), '笔录', { words: signedPaper, file: fileWithBoth })
  expect(await readPaper(unsignedFile.address)).toMatchObject({
    pictures: 0,
    text: expect.stringContaining('改过'),
  })
})

it('shows pictures of every kind that phones have', async () => {
  const canvas = createCanvas(60, 40)
  // The last file is no picture, so the paper leaves it out.
  const files = [canvas.toBuffer('image/webp'), canvas.toBuffer('image/png'), Buffer.from('none')]
  const photos = files.map((file, i) => ({ picture: storeFile(file, `${i}.webp`) }))
  const { address } = await storePaper({ title: '影像证据', blocks: [{ photos }] }, '影像证据', {})
  expect((await readPaper(address)).pictures).toBe(2)
})

it('makes a paper anew if the picture of its seal was missing before', async () => {
  const seal = fileAddress('seals/later.png', '印章.png')
  const paper: Paper = { title: '决定书', blocks: [{ closing: ['青穗市农业农村局'], seal }] }
  const fileWithoutSeal = await storePaper(paper, '决定书', {})
  // From now on the picture exists.
  lazyFile('seals/later.png', '印章.png', () => drawSignature('印'))
  const sealedFile = await storePaper(paper, '决定书', { file: fileWithoutSeal })
  expect((await readPaper(sealedFile.address)).pictures).toBe(1)
  expect(await storePaper(paper, '决定书', { file: sealedFile })).toBe(sealedFile)
})

it('makes a paper anew whose file is gone', async () => {
  const paper: Paper = { title: '笔录', blocks: [{ text: '原文' }] }
  // An older file, which doesn't say whether all its pictures are in it (`whole`).
  const former = { ...(await storePaper(paper, '笔录', {})), whole: undefined }
  removeStoredFile(storedPath(former.address))
  const { address } = await storePaper(paper, '笔录', { file: former })
  expect((await readPaper(address)).text).toContain('原文')
})

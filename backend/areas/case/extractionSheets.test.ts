import { beforeEach, expect, it } from 'vitest'
import { proofImageApi } from '@/api/case/extraction'
import { proofCaseApi } from '@/api/case/investigation'
import { photocopyApi } from '@/api/case/photocopy'
import { PHOTOS, RECORDING } from '@/rules/evidenceKinds'
import { drawSignature } from '../../documents/pictures'
import { MAY_NOT_DELETE, REPEAT } from '../../server/answer'
import { resetCollections } from '../../server/collection'
import { storeFile } from '../../server/files'
import { createServer } from '../../server/server'
import { readPaper, signIn } from '../../server/testing'

beforeEach(resetCollections)

const signature = async () => storeFile(drawSignature('罗满仓'), '签名.png', 'evidenceSign')

it('an officer fills the extraction sheet of an investigation or a fine from a template, has items signed, and moves and deletes them', async () => {
  const app = await createServer()
  const [ask, colleague] = await Promise.all([signIn(app, 1), signIn(app, 4)])
  for (const reference of [{ gpId: '1' }, { simpleProcedureId: '1' }]) {
    const [{ id: templateId }] = (await ask(proofImageApi.listBySelf, reference)).data
    await ask(proofImageApi.importTemplate, { ...reference, templateId })
    await ask(proofImageApi.importTemplate, { ...reference, templateId })
    const evidenceTypes = async () => (await ask(proofImageApi.findClassifyListApp, reference)).data
    const [first, second] = await evidenceTypes()
    const ofSecondType = { ...reference, classifyName: second.classifyName }
    const items = (await ask(proofImageApi.list, ofSecondType)).data
    // The template has three items of this type of evidence. The second import has added nothing.
    expect(items).toHaveLength(3)
    const [item, other] = items
    const { gpProofImageId } = item

    // An item counts once it has a picture. Here any picture will do.
    const images = await signature()
    await ask(proofImageApi.save, { gpProofImageId, images, place: '东街 <b>&"100%#"' })
    expect((await evidenceTypes())[1].writCount).toBe(1)
    // `typeName` is an item's own name. Another item of the same type of evidence has this one already.
    const takenName = { ...ofSecondType, gpProofImageId, typeName: other.typeName }
    expect(await ask(proofImageApi.verifyTypeName, takenName)).toMatchObject({ code: REPEAT })

    const sign = await signature()
    // The party signs (2) with words of his own (4), then a witness (1).
    await ask(proofImageApi.sign, { gpProofImageId, sign, signContent: '4|属实', signType: 2 })
    await ask(proofImageApi.sign, { gpProofImageId, sign, signType: 1 })
    const paper = await readPaper((await ask(proofImageApi.download, { id: gpProofImageId })).data)
    for (const text of [item.typeName, '东街 <b>&"100%#"', '属实']) expect(paper.text).toContain(text)
    // The item's picture and both signatures.
    expect(paper.pictures).toBe(3)

    // The item moves to another type of evidence. Its files, their kind and its signatures stay, whatever is sent of
    // them.
    const moved = { ...reference, gpProofImageId, classifyName: '现场', type: RECORDING, images: '' }
    await ask(proofImageApi.saveClassifyApp, [moved])
    const { data } = await ask(proofImageApi.detail, { id: gpProofImageId })
    expect(data).toMatchObject({ classifyName: '现场', type: PHOTOS, images, sign, witnessSign: sign })

    // Only who made an item or its case may delete it, and the colleague has made neither.
    expect(
      await colleague(proofImageApi.deleteClassify, { ...reference, classifyName: '现场' }),
    ).toMatchObject({ code: MAY_NOT_DELETE })
    await ask(proofImageApi.deleteClassify, { ...reference, classifyName: first.classifyName })
    expect((await evidenceTypes())[0].classifyName).not.toBe(first.classifyName)

    // Other clients may save an item without a type of evidence. It then stands in a type without a name.
    await ask(proofImageApi.save, { ...reference, typeName: '照片', images })
    const unnamed = { ...reference, classifyName: '' }
    expect((await ask(proofImageApi.list, unnamed)).data).toMatchObject([{ typeName: '照片' }])
    await ask(proofImageApi.deleteClassify, unnamed)
    expect((await ask(proofImageApi.list, unnamed)).data).toEqual([])
  }
  // The sheet of the investigation still has items without files, which the case doesn't count.
  expect((await ask(proofCaseApi.proofStatistics, { gpId: '1' })).data.imageCount).toBe(1)
})

it('photocopies are signed one by one or all at once', async () => {
  const ask = await signIn(await createServer(), 1)
  await ask(photocopyApi.save, [
    { gpId: '1', typeName: '合同' },
    { gpId: '1', typeName: '发票' },
  ])
  const list = async () => (await ask(photocopyApi.list, { gpId: '1' })).data
  const [{ gpProofPhotocopyId }] = await list()
  const sign = await signature()
  // The signer chooses the first of the ready opinions (1).
  await ask(photocopyApi.save, [{ gpProofPhotocopyId, gpId: '1', sign, signContent: '1' }])
  expect((await list()).map((one: { sign?: string }) => one.sign)).toEqual([sign, undefined])
  await ask(photocopyApi.manySign, { gpId: '1', sign, signContent: '1' })
  expect((await list()).map((one: { sign?: string }) => one.sign)).toEqual([sign, sign])
  const all = await readPaper((await ask(photocopyApi.manyDownload, { id: '1' })).data)
  expect(all.text).toContain('发票')
})

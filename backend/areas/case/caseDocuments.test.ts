import type { FastifyInstance } from 'fastify'
import { afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { deliveryProofApi } from '@/api/case/delivery'
import { documentApi } from '@/api/case/documentApi'
import { proofCaseApi } from '@/api/case/investigation'
import { proofSamplingApi } from '@/api/case/sampling'
import { proofPhotoApi } from '@/api/case/scenePhoto'
import { proofSiterecordApi } from '@/api/case/siteRecord'
import { emptyPartyHalves } from '@/rules/checkObject'
import { kindOf, type DocumentKindName } from '@/rules/documentKinds'
import { OTHER_OPINION } from '@/rules/evidenceOpinion'
import { drawSignature } from '../../documents/pictures'
import { MAY_NOT_DELETE } from '../../server/answer'
import { collections, resetCollections } from '../../server/collection'
import { readStoredFile, storedPath, storeFile } from '../../server/files'
import { createServer } from '../../server/server'
import { contractOf, recordShape } from '../../server/shapes'
import { readPaper, signIn as signInTo } from '../../server/testing'

let app: FastifyInstance
beforeAll(async () => {
  app = await createServer()
})
beforeEach(resetCollections)
afterEach(() => void vi.useRealTimers())

/** Officers 1 and 2 are in the case; 4 is a colleague; 12 belongs to another unit. */
const signIn = (officer: number) => signInTo(app, officer)

const record = {
  gpId: '1',
  type: 1,
  startTime: '2026-03-01 22:10',
  place: '东篱区 <b>&"100%"#</b>',
  litigantName: '罗满仓',
  lawUserDTOList: [{ userId: '1' }, { userId: '2' }],
  siteRecord: '货架上有过期农药。\n第二段',
}

const signature = () => storeFile(drawSignature('罗满仓'), '签名.png', 'evidenceSign')
const file = async (address: string) => await readStoredFile(storedPath(address))

describe('a document of a case', () => {
  it('keeps fields that a save does not send, and loses its signature only if the officer knows of it', async () => {
    const ask = await signIn(1)
    const { id } = (await ask(proofSiterecordApi.save, record)).data
    const unsigned = (await ask(proofSiterecordApi.download, { id })).data
    const unsignedPaper = await readPaper(unsigned.viewPath)
    for (const words of ['现场检查笔录', '陈立农', ...record.siteRecord.split('\n'), record.place])
      expect(unsignedPaper.text).toContain(words)
    expect(unsignedPaper.pictures).toBe(0)

    const litigantSign = signature()
    // With a signature, the app also sends the end time that the shown paper had. Any other text is ignored then.
    await ask(proofSiterecordApi.save, { id, litigantSign, siteRecord: '别的', endTime: unsigned.endTime })
    const signed = (await ask(proofSiterecordApi.detail, { id })).data
    expect(signed).toMatchObject({
      ...record,
      litigantSign,
      lawUserDTOList: [{}, {}],
    })
    const paper = (await ask(proofSiterecordApi.download, { id })).data.viewPath
    expect((await readPaper(paper)).pictures).toBe(1)

    // A save that changes nothing on the paper leaves the signature.
    await ask(proofSiterecordApi.save, { id, place: record.place, status: 2 })
    expect((await ask(proofSiterecordApi.detail, { id })).data.litigantSign).toBe(litigantSign)
    // An officer who opened the record before it was signed doesn't know of the signature, so his change is refused.
    // The empty list says that he has given up none. Without a list, as above, no change is refused.
    const signaturesGivenUp: string[] = []
    const refused = await ask(proofSiterecordApi.save, { id, place: '别处' }, signaturesGivenUp)
    expect(refused.msg).toContain('当事人已签字')
    // Now he has agreed to lose this signature.
    await ask(proofSiterecordApi.save, { id, place: '别处' }, [litigantSign])
    expect((await ask(proofSiterecordApi.detail, { id })).data).toMatchObject({
      litigantSign: null,
      place: '别处',
    })
    // The file of the signed paper stays, though the record has lost its signature.
    expect(await file(paper)).toBeDefined()
  })

  it('says that an inspection ended when its paper was shown, unless an officer wrote an end, or it began on another day or later', async () => {
    const today = '2027-03-01'
    vi.useFakeTimers({ toFake: ['Date'], now: Date.parse(`${today}T20:00+08:00`) })
    const ask = await signIn(1)
    for (const [startTime, endTime, printedTimes] of [
      [`${today} 00:00`, '', /00时00分至\d\d时/],
      [`${today} 00:00`, '2027-03-02 00:30', /00时00分至2027年3月2日00时30分/],
      [record.startTime, '', /22时10分(?!至)/],
      // The officer has typed the start in advance.
      [`${today} 23:30`, '', /23时30分(?!至)/],
    ] as const) {
      const { id } = (await ask(proofSiterecordApi.save, { ...record, startTime, endTime })).data
      const shown = (await ask(proofSiterecordApi.download, { id })).data
      await ask(proofSiterecordApi.save, { id, litigantSign: signature(), endTime: shown.endTime })
      const signed = (await ask(proofSiterecordApi.download, { id })).data
      expect(signed.endTime).toBe(shown.endTime)
      expect((await readPaper(signed.viewPath)).text).toMatch(printedTimes)

      // A witness signs later. The end stays as the party has read it.
      const { data: stored } = await ask(proofSiterecordApi.detail, { id })
      await ask(proofSiterecordApi.save, { id, witnessSign: signature(), endTime: `${today} 23:45` })
      expect((await ask(proofSiterecordApi.detail, { id })).data.endTime).toBe(stored.endTime)
    }
  })

  it('is changed by its officers, read by their unit, deleted by who made it or began its case', async () => {
    const [officer, partner, colleague, outsider] = await Promise.all([1, 2, 4, 12].map(signIn))
    const { id } = (await partner(proofSiterecordApi.save, record)).data
    const list = async (ask: typeof officer) => (await ask(proofSiterecordApi.list, { gpId: '1' })).data
    // 1 stands for yes, 2 for no.
    expect(await list(officer)).toMatchObject([{ id, showUpdate: 1, showDelete: 1 }])
    expect(await list(colleague)).toMatchObject([{ id, showUpdate: 2, showDelete: 2 }])
    expect(await colleague(proofSiterecordApi.save, { id, place: 'x' })).toEqual({ status: 403 })
    expect(await colleague(proofSiterecordApi.delete, { ids: id })).toMatchObject({ code: MAY_NOT_DELETE })

    for (const operation of [
      proofSiterecordApi.detail,
      proofSiterecordApi.download,
      proofSiterecordApi.delete,
    ])
      expect(await outsider(operation, { id, ids: id })).toEqual({ status: 403 })
    expect(await outsider(proofSiterecordApi.save, record)).toEqual({ status: 403 })

    // Its own officers can't leave it with a single inspector.
    expect(await partner(proofSiterecordApi.save, { id, lawUserDTOList: [{ userId: '1' }] })).toMatchObject({
      msg: '至少选择两个检查（勘验）人员',
    })

    expect((await officer(proofCaseApi.proofStatistics, { gpId: '1' })).data.siterecordCount).toBe(1)
    // Who deletes a case deletes its documents. This case has approval sheets, too: without `verifyElseWrit` 0 the back
    // end would refuse.
    await officer(proofCaseApi.gpProofListDel, { ids: '1', verifyElseWrit: 0 })
    expect(await partner(proofSiterecordApi.detail, { id })).toMatchObject({ msg: '文书不存在' })
  })

  it('keeps the opinion of the party when a witness signs later with another one', async () => {
    const ask = await signIn(1)
    const images = storeFile(drawSignature('货架'), '现场.png')
    const photo = { gpId: '1', writType: 1, images, lawUserDTOList: record.lawUserDTOList }
    const { id } = (await ask(proofPhotoApi.save, photo)).data
    const opinion = { signContent: OTHER_OPINION, otherSignContent: '照片不是我店' }
    await ask(proofPhotoApi.save, { id, litiSign: signature(), ...opinion })
    // The witness chooses the first opinion, 此照片情况属实.
    await ask(proofPhotoApi.save, { id, witnessSign: signature(), signContent: '1' })
    expect((await ask(proofPhotoApi.detail, { id })).data).toMatchObject(opinion)
    const { text, pictures } = await readPaper((await ask(proofPhotoApi.download, { id })).data)
    expect(text).toContain('照片不是我店')
    expect(text).not.toContain('情况属实')
    // The photo and both signatures.
    expect(pictures).toBe(3)
    // The record has no fields for the days of these signatures, but the paper prints both.
    expect(text.match(/\d+年\d+月\d+日/g)).toHaveLength(2)
  })

  it('says, as a receipt, how the one who signed it is related to the party', async () => {
    const ask = await signIn(1)
    const { id } = (await ask(deliveryProofApi.save, { gpId: '1', receiveName: '罗满仓' })).data
    for (const receiverRelation of ['本人', '其子']) {
      await ask(deliveryProofApi.save, { id, receiverSign: signature(), receiverRelation })
      const { text } = await readPaper((await ask(deliveryProofApi.download, { id })).data)
      expect(text).toContain(receiverRelation)
    }
  })

  it('loses its signature when one of its products changes', async () => {
    const ask = await signIn(1)
    const { data: proposal } = await ask(proofSamplingApi.dataBack, { gpId: '1' })
    const id = (await ask(proofSamplingApi.save, { ...proposal, gpId: '1' })).data.proofSamplingId
    const { data: voucher } = await ask(proofSamplingApi.detail, { id })
    expect(voucher.prodList.length).toBe(proposal.prodList.length)
    const [first] = voucher.prodList
    await ask(proofSamplingApi.save, { proofSamplingId: id, objectSign: signature() })
    await ask(proofSamplingApi.proSave, { proofSamplingProdId: first.proofSamplingProdId, sampleNum: '2瓶' })
    const { data: changed } = await ask(proofSamplingApi.detail, { id })
    expect(changed).toMatchObject({
      objectSign: null,
      prodList: [{ name: first.name, sampleNum: '2瓶' }, {}],
    })
    await ask(proofSamplingApi.proDelete, { proofSamplingProdId: first.proofSamplingProdId })
    expect((await ask(proofSamplingApi.proList, { proofSamplingId: id })).data).toHaveLength(1)
  })
})

type Saved = { id: string }

/** Fields that no paper prints: they say to which case a document belongs, and how far it is. */
const unprinted = ['id', 'status', 'onsitePunishId', 'updateTime', 'lawTypeCode']

/** The notice of a preservation stores all these fields, but prints only the name. */
const partyFields = [
  ...Object.keys(emptyPartyHalves),
  'enterpriseNature',
  'objectDirectoryId',
  'supervisesType',
  'enterpriseType',
  'area',
  'creditLevel',
  'litigantFilePath',
]
const contactFields = ['linkMan', 'linkPhone', 'linkAddress']

// Behind each kind stand the fields that its paper leaves out, or reads from a copy that this test can't watch.
it.each<[DocumentKindName, ...string[]]>([
  ['inquiry'],
  ['siteRecord'],
  ['sampling', 'proofSamplingId', 'productNames'],
  ['productConfirmation', 'proofProfConfirId', 'findAddress', 'proofProdConfirProdVO'],
  ['sealDecision', ...contactFields, 'goodsListIds', 'sealType'],
  [
    'preservation',
    'proofEvidId',
    'casenoFourth',
    'thisSaveAddress',
    'saveAddress',
    'gpGoodsListIds',
    ...contactFields,
    ...partyFields,
  ],
  ['sealRecord'],
  ['scenePhoto'],
  ['extractionSheet', 'gpProofImageId', 'proofId', 'classifyName', 'classifyOrderNo', 'orderNo', 'type'],
  ['electronicRecord'],
  ['goodsList'],
  ['delivery'],
])('the paper of %s reads every field that its form can save', async (name, ...fieldsLeftOut) => {
  const ask = await signIn(1)
  const { save, download } = documentApi(name)
  const records = collections.get(`document.${name}`)!
  const { id } = records.save({ gpId: '1' }) as Saved
  const readFields = new Set<string | symbol>([...unprinted, ...fieldsLeftOut])
  const { get } = records
  // While the paper is made, notes each field that it reads from the record.
  records.get = (recordId) =>
    new Proxy(get(recordId)!, {
      get(record, field) {
        readFields.add(field)
        return Reflect.get(record, field)
      },
    })
  await ask(download, { id })
  records.get = get
  const { fields } = recordShape(contractOf(save).paramsShape as { record: number })
  expect(Object.keys(fields).filter((field) => !readFields.has(field))).toEqual([])
})

it.each(['sampling', 'preservation', 'sealDecision'] as const)(
  'texts that stand on the paper of %s stand on the unit’s printed form, too',
  async (name) => {
    const ask = await signIn(1)
    const api = documentApi(name)
    const { fields } = recordShape(contractOf(api.save).paramsShape as { record: number })
    // The printed form already shows both words for the party (你, 你单位), so this field adds nothing to it.
    const textFields = Object.keys(fields).filter(
      (field) => fields[field] === 'text' && field !== 'enterpriseNatureStr',
    )
    // Each field gets another letter. A single letter has room in every gap of the form.
    const typed = Object.fromEntries(textFields.map((field, i) => [field, String.fromCodePoint(0xff21 + i)]))
    // For one of the kinds, `typed` holds an `id`, too. It is emptied, so that the document gets a real one.
    const { id } = collections.get(`document.${name}`)!.save({ ...typed, id: undefined, gpId: '1' }) as Saved
    const print = async (operationName: string, format?: number) =>
      (await readPaper((await ask(api[operationName as 'download'], { id, format })).data)).text
    const { operation, format } = kindOf(name).overprint!
    const [paper, form] = [await print('download'), await print(operation, format)]
    const printed = Object.values(typed).filter((text) => paper.includes(text))
    expect(printed.length).toBeGreaterThan(3)
    expect(printed.filter((text) => !form.includes(text))).toEqual([])
    // Each text has found its place on the form, so none had to go to a further page (附页).
    expect(form).not.toContain('附页')
  },
)

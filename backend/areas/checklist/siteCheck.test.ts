import type { FastifyInstance } from 'fastify'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { checkObjectsApi } from '@/api/checkObject'
import { checklistApi } from '@/api/checklist'
import { commonApi } from '@/api/common'
import { checkItemsApi } from '@/api/inspection/items'
import { correctionApi } from '@/api/inspection/notices'
import { inspectionPaperApi } from '@/api/inspection/papers'
import { checkProductsApi } from '@/api/inspection/products'
import { siteCheckApi } from '@/api/inspection/siteCheck'
import { REQUEST_NUMBER, SIGNED_SINCE, SUCCESS } from '@/api/operation'
import { redBlackListApi } from '@/api/redBlackList'
import { dayText } from '@/rules/penaltySentence'
import { drawSignature } from '../../documents/pictures'
import { YEAR } from '../../sample/tools'
import { REPEAT } from '../../server/answer'
import { collections, resetCollections } from '../../server/collection'
import { storeFile } from '../../server/files'
import { now } from '../../server/now'
import { createServer } from '../../server/server'
import { contractOf, recordShape } from '../../server/shapes'
import { callsTo, readPaper, signIn } from '../../server/testing'
import { checklists, firstValuesOfInspection, unprintedFields } from './inspections'
import { notices as storedNotices } from './notices'
import { addItem, items, photos, products } from './records'

let app: FastifyInstance
let ask: Awaited<ReturnType<typeof signIn>>
beforeAll(async () => {
  app = await createServer()
})
beforeEach(async () => {
  resetCollections()
  ask = await signIn(app, 1)
})
afterEach(() => void vi.useRealTimers())

const checklistId = '1'
const PESTICIDE = '2'

/** The values of `isChoose` for a class of acts: none is chosen, the choice stays as it is, or all are chosen. */
const NO_ACTS = 0
const SAME_ACTS = 1
const ALL_ACTS = 2
/** Chooses acts of a class of pesticide law. The ids of these classes begin with 2. */
const chooseClass = (lawEhaviorClassifyId: string, isChoose: number) =>
  ask(checkItemsApi.saveCurrentCheckProject, {
    checklistId,
    inspType: '',
    classifyVOList: [{ lawEhaviorClassifyId, isChoose, lawTypeCode: PESTICIDE }],
  })
/** The request with which the app asks for a form of the record. */
const paperQuery = (form: object, id = checklistId) => ({
  checklistId: id,
  inspectionDocument: { filename: '', template: '', infoId: id, ...form },
  format: '1',
})
const checkedItems = async () =>
  (await ask(siteCheckApi.getMainCheckList, { checklistId })).data.flatMap(
    (group: { inspRecordList: object[] }) => group.inspRecordList,
  )
const photoFields = {
  productRecordId: '',
  inspType: '1' as const,
  photoPerson: '',
  photoDate: '',
  photoPlace: '',
  inspDesc: '',
  photoDesc: '',
  lng: '',
  lat: '',
}
const addPartyItem = (inspectionId: string, lawEhaviorId = '1') => addItem(inspectionId, lawEhaviorId, '')
/** Answers the address of the picture. */
const storePicture = async (folder: string) => storeFile(drawSignature('罗满仓'), '图.png', folder)

it('an item that is dropped and taken up again has its answer and photos still', async () => {
  await chooseClass('21', ALL_ACTS)
  const { recordId } = (await checkedItems()).at(-1)
  await ask(siteCheckApi.saveMainItemRecord, { recordId, isChecked: '1', isIllegal: '1' })
  await ask(siteCheckApi.saveMainImg, {
    ...photoFields,
    checklistId,
    recordId,
    photoImage: await storePicture('agri-law-server/insp/photos'),
  })
  await chooseClass('21', NO_ACTS)
  expect(await checkedItems()).not.toContainEqual(expect.objectContaining({ recordId }))
  const answerToDropped = await ask(siteCheckApi.saveMainItemRecord, {
    recordId,
    isChecked: '1',
    isIllegal: '0',
  })
  expect(answerToDropped.msg).toBe('检查项目不存在')
  await chooseClass('21', SAME_ACTS)
  expect(await checkedItems()).not.toContainEqual(expect.objectContaining({ recordId }))
  await chooseClass('21', ALL_ACTS)
  expect((await checkedItems()).at(-1)).toMatchObject({ recordId, isIllegal: '1', inspPhotoList: [{}] })
})

it('a product is checked for all chosen acts of its law type, whether it or the act was added first', async () => {
  await chooseClass('22', ALL_ACTS)
  const product = { checklistId, lawTypeId: '102', lawTypeCode: PESTICIDE, name: '5%吡虫啉' }
  const { data: productId } = await ask(checkProductsApi.saveProductInfo, product)
  expect((await ask(checkProductsApi.saveProductInfo, product)).code).toBe(REPEAT)
  await chooseClass('24', ALL_ACTS)
  const groups = (await ask(siteCheckApi.getProductCheckList, { productId })).data
  expect(groups.map((group: { lawTypeClassify: string }) => group.lawTypeClassify)).toEqual([
    '农药-标签标识',
    '农药-产品质量',
  ])
  const [{ productRecordId }] = groups[0].inspProductRecordList
  const answer = { productRecordId, isChecked: '1', isIllegal: '1', isComplete: 1 }
  await ask(siteCheckApi.saveProductItemRecord, answer)
  expect((await ask(checkProductsApi.getProductCheckDirectory, { checklistId })).data).toMatchObject([
    { productId, isChecked: '1', illegalCount: 1 },
  ])
  // The other item, which has no answer, is taken out and added again after the officer was done with the product.
  await chooseClass('24', NO_ACTS)
  await chooseClass('24', ALL_ACTS)
  expect((await ask(checkProductsApi.getProductCheckDirectory, { checklistId })).data).toMatchObject([
    { isChecked: '0' },
  ])
  expect((await ask(checkProductsApi.getEvidenseCat, { checklistId })).data).toMatchObject([
    { code: PESTICIDE },
  ])
})

it('an answer that the phone sends again, because it got no reply, leaves a colleague’s correction alone', async () => {
  const { call, tokenFor } = callsTo(app)
  const [officer, colleague] = await Promise.all(['13800000001', '13800000002'].map(tokenFor))
  const [{ recordId }] = await checkedItems()
  const send = (isIllegal: string, token: string, number: string) =>
    call(siteCheckApi.saveMainItemRecord, { recordId, isChecked: '1', isIllegal }, token, {
      [REQUEST_NUMBER]: number,
    })
  await send('1', officer, '1')
  await send('0', colleague, '2')
  await send('1', officer, '1')
  expect((await checkedItems())[0].isIllegal).toBe('0')
})

it('a record that is asked for again, because it didn’t arrive, says what was changed meanwhile', async () => {
  const { call, tokenFor } = callsTo(app)
  const token = await tokenFor('13800000001')
  /** Asks for the record as a phone that gets no answer: each time with the same number. */
  const showAgain = async () => {
    const query = paperQuery({ documentType: 'A1' })
    const { data } = await call(inspectionPaperApi.getCheckRecordPdf, query, token, { [REQUEST_NUMBER]: '1' })
    return (await readPaper(data.filepath)).text
  }
  await showAgain()
  await ask(checklistApi.updateCheckInfo, { checklistId, remark: '货架已整改' })
  expect(await showAgain()).toContain('货架已整改')
})

it('the record tells all that was found, and a signature holds for exactly that', async () => {
  const [item] = await checkedItems()
  await ask(siteCheckApi.saveMainItemRecord, { ...item, isIllegal: '1' })
  const showRecord = async () =>
    (await ask(inspectionPaperApi.getCheckRecordPdf, paperQuery({ documentType: 'A1' }))).data
  const { fileId } = await showRecord()
  const signing = {
    checklistId,
    fileId,
    sign: await storePicture('agri-law-server/insp/sign'),
    personOpinion: '货架已整改 <b>&"100%"',
  }
  // The party can't sign what has changed since it was shown, even if a colleague has looked at the new record.
  await ask(siteCheckApi.saveMainItemRecord, item)
  await showRecord()
  expect((await ask(inspectionPaperApi.saveCheckBillSign, signing)).msg).toContain('重新查看')
  // With this answer the record says again what the party was shown, so it can sign.
  await ask(siteCheckApi.saveMainItemRecord, { ...item, isIllegal: '1' })
  await ask(inspectionPaperApi.saveCheckBillSign, signing)
  const signed = await readPaper((await showRecord()).filepath)
  for (const words of [item.thirdCategoryName, '存在违法行为', signing.personOpinion, '陈立农'])
    expect(signed.text).toContain(words)
  expect(signed.pictures).toBe(1)
  expect((await ask(checklistApi.detail, { checklistId })).data.isInspComplete).toBe('1')

  // A colleague's phone has had the check on site open since before the signature, so it gives up no signature (`[]`).
  expect((await ask(siteCheckApi.saveMainItemRecord, item, [])).code).toBe(SIGNED_SINCE)
  // An answer that is stored already changes nothing, so it is taken.
  expect((await ask(siteCheckApi.saveMainItemRecord, { ...item, isIllegal: '1' }, [])).code).toBe(SUCCESS)
  expect((await ask(checklistApi.detail, { checklistId })).data.isInspComplete).toBe('1')
  await ask(siteCheckApi.saveMainItemRecord, item, [signing.sign])
  expect((await ask(checklistApi.detail, { checklistId })).data.isInspComplete).toBe('0')
  expect((await showRecord()).sign).toBe('')
})

it('each change of what the record prints takes its signature off, and no other change does', () => {
  const product = { checklistId, lawTypeId: '102', lawTypeCode: PESTICIDE, name: '5%吡虫啉', finished: false }
  /** Adds a product and a photo to the inspection, which has an item already. Answers their ids. */
  const addFindings = () => {
    const { id: itemId } = items.where('checklistId', checklistId)[0]
    const photo = { ...photoFields, checklistId, itemId, photoImage: '图.png' }
    return { itemId, productId: products.save(product).id, photoId: photos.save(photo).id }
  }
  type Write = (ids: ReturnType<typeof addFindings>) => unknown
  function keepsSignature(write: Write) {
    resetCollections()
    const { sign, signings, isInspComplete } = checklists.get(checklistId)!
    const ids = addFindings()
    // The findings have removed the signature. It comes back before the change that is looked at.
    checklists.save({ checklistId, sign, signings, isInspComplete })
    write(ids)
    const after = checklists.get(checklistId)!
    expect(after).toMatchObject(after.sign ? { sign, signings } : { signings: {}, isInspComplete: '0' })
    return !!after.sign
  }
  /** Changes of what the record prints. */
  const printed: Write[] = [
    () => checklists.save({ checklistId, remark: '天气：大风' }),
    ({ itemId }) => items.save({ id: itemId, isIllegal: '1' }),
    ({ itemId }) => items.save({ id: itemId, dropped: true }),
    ({ itemId }) => items.remove(itemId),
    () => addPartyItem(checklistId),
    ({ productId }) => products.save({ id: productId, batch: '20261201' }),
    ({ productId }) => products.remove([productId]),
    () => products.save(product),
    ({ photoId }) => photos.remove(photoId),
    ({ itemId }) => photos.save({ ...photoFields, checklistId, itemId }),
  ]
  /** Changes that the record doesn't show. */
  const others: Write[] = [
    () => checklists.save({ checklistId, planName: '夏季检查', hasCredit: false }),
    ({ itemId }) => items.save(items.get(itemId)!),
    ({ productId }) => products.save({ id: productId, finished: true, batch: undefined }),
    () => addPartyItem('2'),
  ]
  expect(printed.filter(keepsSignature)).toEqual([])
  expect(others.filter(keepsSignature)).toEqual(others)
})

it('the record prints every text that is typed for it, and no field whose change keeps the signature', async () => {
  async function print(id = checklistId) {
    const { data } = await ask(inspectionPaperApi.getCheckRecordPdf, paperQuery({ documentType: 'A1' }, id))
    return (await readPaper(data.filepath)).text
  }
  // All fields that `updateCheckInfo` takes.
  const { fields } = recordShape(contractOf(checklistApi.updateCheckInfo).paramsShape as { record: number })
  const typedFields = Object.keys(fields).filter(
    (name) => !['checklistId', 'inspCategory', 'hasCredit'].includes(name),
  )
  const words = Object.fromEntries(typedFields.map((name) => [name, name]))
  await ask(checklistApi.updateCheckInfo, { checklistId, ...words })
  const text = await print()
  expect(typedFields.filter((name) => !text.includes(name))).toEqual([])
  // The number of a seed isn't that of a registration.
  const { id: seedId } = products.save({
    checklistId,
    lawTypeId: '101',
    lawTypeCode: '1',
    name: '金谷玉130',
    productCode: '禾审玉20230010',
    finished: true,
  })
  expect(await print()).toContain('审定（登记）编号：禾审玉20230010')
  products.remove(seedId)
  // Changes every field that the record doesn't print.
  const stored = checklists.get(checklistId)!
  const unprinted = Object.fromEntries(unprintedFields.map((name) => [name, stored[name] ? '' : name]))
  checklists.save({ checklistId, ...unprinted })
  expect(await print()).toBe(text)
  // An inspection of an older version lacks newer fields, such as the address.
  const { address: _, ...older } = firstValuesOfInspection
  const { unitId, createById, createTime } = stored
  checklists.save({ ...older, checklistId: 'old', unitId, createById, createTime })
  expect(await print('old')).toContain('检查时间')
})

it('the record reads no collection whose changes keep the signature', async () => {
  const { id: productId } = products.save({
    checklistId,
    lawTypeId: '102',
    lawTypeCode: PESTICIDE,
    finished: true,
  })
  const { id: itemId } = addItem(checklistId, '1', productId)
  photos.save({
    ...photoFields,
    checklistId,
    itemId,
    photoImage: await storePicture('agri-law-server/insp/photos'),
  })
  // Watches which collections the record reads. Those within `partOfInspection()` may be read, because their
  // changes remove the signature. The spies don't see them.
  const spies = [...collections].flatMap(([name, collection]) =>
    (['get', 'where', 'filter', 'find', 'all'] as const).map((method) => ({
      name,
      spy: vi.spyOn(collection, method),
    })),
  )
  await ask(inspectionPaperApi.getCheckRecordPdf, paperQuery({ documentType: 'A1' }))
  const readCollections = new Set(spies.filter(({ spy }) => spy.mock.calls.length).map(({ name }) => name))
  vi.restoreAllMocks()
  // The server reads these to check the login, the rights and repeated requests, and to keep the file of the record.
  const allowed = ['sessions', 'accounts', 'workPlans', 'inspectionPapers', 'doneRequests']
  expect([...readCollections].filter((name) => !allowed.includes(name))).toEqual([])
})

it('who deletes a signed inspection isn’t asked about its signature', async () => {
  expect((await ask(checklistApi.delCheckList, { checklistId }, [])).code).toBe(SUCCESS)
  expect(items.where('checklistId', checklistId)).toEqual([])
})

it('a signature keeps its day when the opinion beside it changes', async () => {
  const showRecord = async () =>
    (await ask(inspectionPaperApi.getCheckRecordPdf, paperQuery({ documentType: 'A1' }))).data
  const { fileId, sign } = await showRecord()
  await ask(inspectionPaperApi.saveCheckBillSign, { checklistId, fileId, sign, personOpinion: '已整改' })
  const { text } = await readPaper((await showRecord()).filepath)
  expect(text).toContain('已整改')
  // The sample inspection was signed in the year before.
  expect(text).not.toContain(`${YEAR}年`)
})

it('a record has the day of the first answer, however early its number was saved', async () => {
  // The clock stands still, so that midnight can't pass during the test.
  vi.useFakeTimers({ toFake: ['Date'] })
  const { data: number } = await ask(checklistApi.getCaseNo)
  const { checklistId: newId } = (await ask(checklistApi.saveCheckNo, { ...number, isSkipNumber: 0 })).data
  checklists.save({ checklistId: newId, createTime: '2026-01-05 09:00:00' })
  async function printedDay(id: string) {
    const shown = await ask(inspectionPaperApi.getCheckRecordPdf, paperQuery({ documentType: 'A1' }, id))
    return /检查时间\D*([\d年月]+日)/.exec((await readPaper(shown.data.filepath)).text)?.[1]
  }
  const answer = (recordId: string, answerTime?: string) =>
    ask(siteCheckApi.saveMainItemRecord, { recordId, isChecked: '1', isIllegal: '1', answerTime })
  expect(await printedDay(newId)).toBe('2026年1月5日')
  const recordId = addPartyItem(newId).id
  await answer(recordId)
  expect(await printedDay(newId)).toBe(dayText(now()))
  async function photograph(photoDate: string) {
    const photoImage = await storePicture('agri-law-server/insp/photos')
    await ask(siteCheckApi.saveMainImg, {
      ...photoFields,
      checklistId: newId,
      recordId,
      photoDate,
      photoImage,
    })
  }
  // Answers and photos that had no network arrive late, and name the time when they were made. All of these belong to
  // one inspection, whose earliest time counts. A time before the inspection or in the future can't be true: the photo
  // may be an old one, or the phone's clock wrong.
  for (const [time, shown] of [
    ['2025-3-4 5:6:7', dayText(now())],
    ['2099-1-1 8:5:0', dayText(now())],
    ['2026-1-8 8:5:0', '2026年1月8日'],
    ['2026-1-9 8:5:0', '2026年1月8日'],
    ['', '2026年1月8日'],
  ]) {
    await answer(addPartyItem(newId).id, time)
    expect(await printedDay(newId)).toBe(shown)
    await photograph(time)
    expect(await printedDay(newId)).toBe(shown)
  }
  await photograph('2026-1-6 8:5:0')
  expect(await printedDay(newId)).toBe('2026年1月6日')

  // An older inspection, which has begun without noting the time, keeps its day.
  const dayBefore = await printedDay(checklistId)
  await answer((await checkedItems())[0].recordId)
  expect(await printedDay(checklistId)).toBe(dayBefore)
})

it('a finding has one correction notice, however often it is sent, and can get another once that is deleted', async () => {
  // The clock stands still, so that midnight can't pass during the test.
  vi.useFakeTimers({ toFake: ['Date'] })
  const [{ recordId }] = await checkedItems()
  await ask(siteCheckApi.saveMainItemRecord, { recordId, isChecked: '1', isIllegal: '1' })
  const findings = async () =>
    (await ask(correctionApi.getIllegalList, { checklistId })).data.inspRecordIllegalList
  const inspRecordList = [{ ...(await findings())[0].illegalList[0], isChoose: 1 }]
  const newNotices = (
    await ask(correctionApi.createIllegalList, { checklistId, inspRecordList, inspProductRecordList: [] })
  ).data
  expect(newNotices).toMatchObject([{ recordId, illegalRegulations: expect.stringContaining('条例》第') }])
  // The form of the notice was opened the day before it is saved.
  newNotices[0].noticeDate = '2025年12月31日'
  for (let i = 0; i < 2; i++)
    await ask(correctionApi.saveNotificationList, { inspCorrectionNoticeList: newNotices })
  // A colleague hasn't seen that notice, so he may not write over it.
  const colleague = await signIn(app, 2)
  const secondNotice = await colleague(correctionApi.saveNotificationList, {
    inspCorrectionNoticeList: newNotices,
  })
  expect(secondNotice.msg).toContain(`已修改此内容，请返回后取消勾选“${inspRecordList[0].thirdCategoryName}”`)
  // If one of the notices belongs to another unit, the answer is 403: the message above would name that unit's finding.
  const { id: foreignId } = addPartyItem('201', '3')
  const foreignNotice = { ...newNotices[0], checklistId: '201', recordId: foreignId }
  storedNotices.save({ ...foreignNotice, updateById: '22' })
  expect(
    await colleague(correctionApi.saveNotificationList, {
      inspCorrectionNoticeList: [...newNotices, foreignNotice],
    }),
  ).toEqual({ status: 403 })
  const { data: notices } = await ask(correctionApi.getNotificationList, { checklistId })
  expect(notices).toMatchObject([{ noticeDate: dayText(now()) }])
  // The preview of a changed notice shows the day on which the notice was first saved.
  const { noticeId, ...changed } = notices[0]
  storedNotices.save({ id: noticeId, noticeDate: '2025年12月30日' })
  const { data: paper } = await ask(inspectionPaperApi.getCheckRecordPdfNoNoticeId, {
    ...changed,
    format: '1',
  })
  expect((await readPaper(paper.filepath)).text).toContain('2025年12月30日')
  // A colleague names another authority in a document of his. The notice stays one of its inspection's authority.
  await colleague(commonApi.saveForGp, {
    officeId: '101',
    paramCode: 'office_name',
    paramValue: '省农业农村厅',
  })
  const storedPaper = await ask(
    inspectionPaperApi.getCheckRecordPdf,
    paperQuery({ documentType: 'A2', infoId: noticeId }),
  )
  const { text } = await readPaper(storedPaper.data.filepath)
  expect(text).toContain('青穗市农业农村局')
  expect(text).not.toContain('省农业农村厅')
  expect((await findings())[0].illegalList).toMatchObject([{ isChoose: 1 }])
  await ask(correctionApi.delNotification, notices[0])
  expect((await findings())[0].illegalList).toMatchObject([{ isChoose: 0 }])
})

it('where the region has forms of its own, an inspection is complete when each of them is signed', async () => {
  const inRegion = await signIn(app, 22)
  const { data: number } = await inRegion(checklistApi.getCaseNo)
  const { checklistId: id } = (
    await inRegion(checklistApi.saveCheckNo, { ...number, officeName: '白溪市农业农村局', isSkipNumber: 0 })
  ).data
  // The acts of the last class are checked in products, and there are none.
  const classes = ['11', '21', '32'].map((lawEhaviorClassifyId) => ({
    lawEhaviorClassifyId,
    isChoose: ALL_ACTS,
    lawTypeCode: lawEhaviorClassifyId[0],
  }))
  await inRegion(checkItemsApi.saveCurrentCheckProject, {
    checklistId: id,
    inspType: '',
    classifyVOList: classes,
  })
  const REGIONAL_FORMS = '2'
  const { data: forms } = await inRegion(inspectionPaperApi.getCheckRecordList, {
    checklistId: id,
    type: REGIONAL_FORMS,
  })
  expect(forms).toHaveLength(2)
  async function signForm(inspectionDocument: object) {
    const { fileId } = (
      await inRegion(inspectionPaperApi.getCheckRecordPdf, paperQuery(inspectionDocument, id))
    ).data
    const sign = await storePicture('agri-law-server/insp/sign')
    const signed = { checklistId: id, fileId, sign, personOpinion: '' }
    return inRegion(inspectionPaperApi.saveCheckBillSign, signed)
  }
  // Nobody signs what doesn't say who was inspected by whom.
  expect(await signForm(forms[0])).toMatchObject({ msg: '至少选择两个检查人员' })
  await inRegion(checklistApi.updateCheckPerson, { checklistId: id, checkPersonIds: '22,23' })
  expect(await signForm(forms[0])).toMatchObject({ msg: '请选择检查对象' })
  const [{ checkObjectsDirectoryId: checkObjectId }] = (await inRegion(checkObjectsApi.list)).data.records
  const party = {
    checkObjectId,
    checkObjectsDirectoryId: checkObjectId,
    enterpriseNature: 2,
    enterpriseType: '2',
    supervisesType: '2',
    supervisesId: '',
    area: '',
  }
  await inRegion(checklistApi.updateCheckObject, { checklistId: id, ...party })
  await inRegion(checklistApi.updateCheckInfo, { checklistId: id, inspDesc: '许可资质' })
  /** Whether the inspection is complete after each signature. */
  const completeness = []
  for (const form of forms) {
    await signForm(form)
    completeness.push((await inRegion(checklistApi.detail, { checklistId: id })).data.isInspComplete)
  }
  expect(completeness).toEqual(['0', '1'])

  // The party's list of inspections offers the forms that were signed.
  const { data: inspections } = await inRegion(redBlackListApi.InspectList, {
    checkObjectsDirectoryId: checkObjectId,
  })
  const offeredForms: { filename: string; filepath: string }[] = inspections[0].files
  expect(offeredForms.map((file) => file.filename)).toEqual(
    forms.map((form: { filename: string }) => `${form.filename}.pdf`),
  )
  for (const { filepath } of offeredForms) expect((await readPaper(filepath)).pictures).toBe(1)
})

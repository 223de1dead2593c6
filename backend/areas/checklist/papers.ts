import { inspectionPaperApi, type InspectionDocument, type InspectionPaper } from '@/api/inspection/papers'
import { correctionNoticePaper } from '../../documents/papers/correctionNotice'
import {
  inspectionRecordPaper,
  type InspectionFacts,
  type Signing,
} from '../../documents/papers/inspectionRecord'
import { markOf, printed, wordsOf, type Paper } from '../../documents/papers/paper'
import { answer, refuse } from '../../server/answer'
import { collection } from '../../server/collection'
import { areStored, removeStored, storedPlace, storeFile } from '../../server/files'
import { now } from '../../server/now'
import { lawParam } from '../common'
import { lawTypes } from '../lawType'
import { units } from '../units'
import { changeCheck, readCheck, type HeldCheck } from './held'
import { notices, noticesOf } from './notices'
import { actOf, itemsOf, photosOf, productsOf, subjectItems, type StoredItem } from './records'

/** A form of an inspection's record, with its signature and the words that this was given for. */
interface StoredPaper extends Signing {
  id: string
  checklistId: string
  documentType: string
  words: string
  file?: { address: string; mark: string; signed: boolean }
}
const papers = collection<StoredPaper>('inspectionPapers', () => [])

const RECORD = 'A1'
const NOTICE = 'A2'
/** The regional forms: one for each field of law that was looked into. */
const FIELD = 'B'
const title = '执法检查记录表'

const checkedItem = (item: StoredItem) => ({ ...item, name: actOf(item).name })

const joined = (texts: (string | undefined)[]) => texts.filter(Boolean).join('，')

/** What the record says; a regional form says it of one field of law. */
function factsOf(check: HeldCheck, documentType: string): InspectionFacts {
  const field = documentType.startsWith(FIELD) ? documentType.slice(FIELD.length) : ''
  const inField = (code: string) => !field || code === field
  const subject = subjectItems(check.id).filter((item) => inField(actOf(item).type))
  const products = productsOf(check.id)
    .filter((product) => inField(product.lawTypeCode))
    .map((product) => ({ product, items: itemsOf(check.id, product.id) }))
  const all = [subject, ...products.map((one) => one.items)].flat()
  const name = lawTypes.find((type) => type.code === field)?.fullName ?? ''
  return {
    ...check,
    title: name + title,
    party: check.inspObject,
    subject: subject.map(checkedItem),
    products: products.map(({ product, items }) => ({
      name: product.name || product.productVariety || '',
      about: joined([product.productCode, product.company, product.cargoOwner, product.spec, product.batch]),
      items: items.map(checkedItem),
    })),
    photos: all.flatMap((item) =>
      photosOf(item.id).map((photo) => ({ picture: photo.photoImage, caption: actOf(item).name })),
    ),
  }
}

const find = (checklistId: string, documentType: string) =>
  papers.where('checklistId', checklistId).find((one) => one.documentType === documentType)

/** A signature holds for exactly what was signed. */
function signingOf(check: HeldCheck, documentType: string): StoredPaper | undefined {
  const known = find(check.id, documentType)
  const says = known?.sign && wordsOf(inspectionRecordPaper(factsOf(check, documentType)))
  return says && says === known.words ? known : undefined
}

const regionalForms = ({ id }: HeldCheck): InspectionDocument[] => {
  const codes = new Set([...itemsOf(id).map((item) => actOf(item).type), ...productsOf(id).map((one) => one.lawTypeCode)])
  const types = lawTypes.filter((type) => codes.has(type.code))
  return types.length
    ? types.map(({ code, fullName }) => ({ filename: fullName + title, documentType: FIELD + code }))
    : [{ filename: title, documentType: FIELD }]
}

const REGIONAL = 2

/** All that the unit's kind of region has signed is signed, with the party's signature and opinion. */
export function signedBy(check: HeldCheck) {
  const isRegional = units.get(check.unitId)?.regionType === REGIONAL
  const wanted = isRegional ? regionalForms(check).map((form) => form.documentType) : [RECORD]
  const signed = wanted.map((documentType) => signingOf(check, documentType))
  const { sign = '', personOpinion = '' } = signed[0] ?? {}
  return { isInspComplete: signed.every(Boolean) ? '1' : '0', sign, personOpinion }
}

/** With an inspection go its papers. */
export function removePapers(checklistId: string) {
  for (const { id, file } of papers.where('checklistId', checklistId)) {
    if (file) removeStored(storedPlace(file.address))
    papers.remove(id)
  }
  notices.remove(noticesOf(checklistId).map((notice) => notice.id))
}

/** Made and stored for one look or one print. */
async function loose(paper: Paper): Promise<InspectionPaper> {
  const filepath = storeFile(await printed(paper), `${paper.title}.pdf`, 'documents')
  return { filepath, fileId: '', sign: '', personOpinion: '' }
}

/** A file is replaced until somebody has signed it; what was signed stays as it was. */
export async function recordFile(check: HeldCheck, documentType = RECORD): Promise<InspectionPaper> {
  const signing = signingOf(check, documentType)
  const paper = inspectionRecordPaper(factsOf(check, documentType), signing)
  const { id, file } = find(check.id, documentType) ?? papers.save({ checklistId: check.id, documentType })
  const answered = { fileId: id, sign: signing?.sign ?? '', personOpinion: signing?.personOpinion ?? '' }
  const mark = markOf(paper)
  if (file?.mark === mark) return { ...answered, filepath: file.address }
  const filepath = storeFile(await printed(paper), `${paper.title}.pdf`, 'documents')
  if (file && !file.signed) removeStored(storedPlace(file.address))
  papers.save({ id, file: { address: filepath, mark, signed: !!signing } })
  return { ...answered, filepath }
}

answer(inspectionPaperApi.getCheckRecordList, ({ params, user }) => {
  const check = readCheck(params.checklistId, user)
  if (Number(params.type) === REGIONAL) return regionalForms(check)
  return [
    { filename: title, documentType: RECORD, infoId: check.id },
    ...noticesOf(check.id).map((notice) => ({
      filename: '责令改正通知书',
      documentType: NOTICE,
      infoId: notice.id,
    })),
  ]
})

const office = (unitId: string) => lawParam(unitId, 'office_name')

answer(inspectionPaperApi.getCheckRecordPdf, ({ params, user }) => {
  const { documentType, infoId } = params.inspectionDocument
  const check = readCheck(params.checklistId, user)
  if (documentType === NOTICE) {
    const notice = noticesOf(check.id).find((one) => one.id === infoId) ?? refuse('责令改正通知书不存在')
    return loose(correctionNoticePaper(notice, check.inspObject, office(check.unitId)))
  }
  if (params.isShowInspPhoto !== 0) return recordFile(check, documentType)
  const facts = { ...factsOf(check, documentType), photos: [] }
  return loose(inspectionRecordPaper(facts, signingOf(check, documentType)))
})

answer(inspectionPaperApi.getCheckRecordPdfNoNoticeId, ({ params, user }) => {
  const check = readCheck(params.checklistId, user)
  return loose(correctionNoticePaper(params, check.inspObject, office(check.unitId)))
})

answer(inspectionPaperApi.saveCheckBillSign, ({ params, user }) => {
  const check = changeCheck(params.checklistId, user)
  const paper = papers.get(params.fileId)
  if (paper?.checklistId !== check.id) refuse('文书不存在')
  if (!params.sign || !areStored(params.sign, 'agri-law-server/insp/sign')) refuse('签名失败')
  const words = wordsOf(inspectionRecordPaper(factsOf(check, paper.documentType)))
  const { sign, personOpinion } = params
  papers.save({ id: paper.id, sign, personOpinion: personOpinion.trim(), signTime: now(), words })
})

import { inspectionPaperApi, type InspectionDocument, type InspectionPaper } from '@/api/inspection/papers'
import { correctionNoticePaper } from '../../documents/papers/correctionNotice'
import { inspectionRecordPaper, type InspectionFacts } from '../../documents/papers/inspectionRecord'
import { asSigned, hashOfPaper, paperPdf, withoutSignatures, type Paper } from '../../documents/papers/paper'
import { inspectionSigningFault } from '@/rules/inspectionSteps'
import { answer, refuse } from '../../server/answer'
import { collection } from '../../server/collection'
import { areStoredFiles, removeStoredFile, lazyFile, storedPath, storeFile } from '../../server/files'
import { now } from '../../server/now'
import { withWholeAddress } from '../area'
import { lawParam } from '../common'
import { refuseUnlessPrintable, storePaper, type PaperFile } from '../case/keptPaper'
import { lawTypes } from '../lawType'
import { units } from '../units'
import {
  checklists,
  inspectionTimeOf,
  newChecklist,
  readCheck,
  readCheckToChange,
  type Checklist,
} from './inspections'
import { noticeAbout, noticeDay, notices, noticesOf } from './notices'
import { actOf, itemsOf, photosOf, productsOf, subjectItems, type StoredItem } from './records'

/** The file of one form of an inspection's record: for which paper it was made, and whether that was signed. */
interface StoredPaper {
  id: string
  checklistId: string
  documentType: string
  file?: PaperFile
}
const papers = collection<StoredPaper>('inspectionPapers', () => [])

const RECORD = 'A1'
const NOTICE = 'A2'
/** The regional forms: one for each field of law that was looked into. */
const FIELD = 'B'
const title = '执法检查记录表'

const checkedItem = (item: StoredItem) => ({ ...item, name: actOf(item).name })

/** What is known of a product beside its name; of animals their number and day of slaughter. */
const told = ({ productDate }: { productDate?: string }) =>
  [
    ['brand', '商标'],
    ['productCode', '登记证号'],
    ['company', '生产单位'],
    ['companyCode', '许可证号'],
    ['cargoOwner', '货主'],
    ['spec', '规格'],
    ['batch', productDate ? '批号' : '生产日期/批号'],
    ['amount', '数量'],
    ['productDate', '生产日期'],
  ] as const

/** What the record says; a regional form says it of one field of law. */
function factsOf(check: Checklist, documentType: string): InspectionFacts {
  const field = documentType.startsWith(FIELD) ? documentType.slice(FIELD.length) : ''
  const inField = (code: string) => !field || code === field
  const subject = subjectItems(check.checklistId).filter((item) => inField(actOf(item).type))
  const products = productsOf(check.checklistId)
    .filter((product) => inField(product.lawTypeCode))
    .map((product) => ({ product, items: itemsOf(check.checklistId, product.id) }))
  const all = [subject, ...products.map((one) => one.items)].flat()
  const name = lawTypes.find((type) => type.code === field)?.fullName ?? ''
  return {
    // Older ones lack what came later.
    ...newChecklist,
    ...check,
    title: name + title,
    inspTime: inspectionTimeOf(check),
    asksOpinion: !documentType.startsWith(FIELD),
    party: check.inspObject && withWholeAddress(check.inspObject),
    subject: subject.map(checkedItem),
    products: products.map(({ product, items }) => ({
      name: product.name || product.productVariety || '',
      about: told(product)
        .flatMap(([field, label]) => (product[field] ? `${label}：${product[field]}` : []))
        .join('，'),
      items: items.map(checkedItem),
    })),
    photos: all.flatMap((item) =>
      photosOf(item.id).map((photo) => ({ picture: photo.photoImage, caption: actOf(item).name })),
    ),
  }
}

const fileOf = (checklistId: string, documentType: string) =>
  papers.where('checklistId', checklistId).find((one) => one.documentType === documentType)

const regionalForms = ({ checklistId: id }: Checklist): InspectionDocument[] => {
  // What was only to be looked for in products that there were none of has nothing to sign.
  const codes = new Set([
    ...subjectItems(id).map((item) => actOf(item).type),
    ...productsOf(id).map((one) => one.lawTypeCode),
  ])
  const types = lawTypes.filter((type) => codes.has(type.code))
  return types.length
    ? types.map(({ code, fullName }) => ({ filename: fullName + title, documentType: FIELD + code }))
    : [{ filename: title, documentType: FIELD }]
}

const REGIONAL = 2

/** What its unit signs, with the file that each is made from. */
export const recordForms = (check: Checklist) =>
  units.get(check.unitId)?.regionType === REGIONAL
    ? regionalForms(check).map((form) => ({ ...form, template: '' }))
    : [{ filename: title, documentType: RECORD, template: 'TEMPLATE_CHINA_INSPECTION_CHECKLIST_1.docx' }]

/** With an inspection go its papers. */
export function removePapers(checklistId: string) {
  for (const { id, file } of papers.where('checklistId', checklistId)) {
    if (file) removeStoredFile(storedPath(file.address))
    papers.remove(id)
  }
  notices.remove(noticesOf(checklistId).map((notice) => notice.id))
}

/** Made and stored for one look or one print. */
async function loose(paper: Paper): Promise<InspectionPaper> {
  const filepath = storeFile(await paperPdf(paper), `${paper.title}.pdf`, 'documents')
  return { filepath, fileId: '', sign: '', personOpinion: '' }
}

const recordPaper = (check: Checklist, documentType: string, signing = check.signings[documentType]) =>
  inspectionRecordPaper(factsOf(check, documentType), signing)

async function recordFile(check: Checklist, documentType = RECORD): Promise<InspectionPaper> {
  const signing = check.signings[documentType]
  const made = recordPaper(check, documentType)
  const known =
    fileOf(check.checklistId, documentType) ?? papers.save({ checklistId: check.checklistId, documentType })
  refuseUnlessPrintable(made)
  const file = await storePaper(made, made.title, { file: known.file, words: signing?.words })
  if (file !== known.file) papers.save({ id: known.id, file })
  return {
    fileId: known.id,
    sign: signing?.sign ?? '',
    personOpinion: signing?.personOpinion ?? '',
    filepath: file.address,
  }
}

/** For lists that offer many records: it is made when somebody opens it. */
export function recordAddress(check: Checklist) {
  const paper = asSigned(check.signings[RECORD]?.words, recordPaper(check, RECORD))
  const path = `checklists/${check.checklistId}/${hashOfPaper(paper)}.pdf`
  return lazyFile(path, `${title}.pdf`, () => paperPdf(paper))
}

answer(inspectionPaperApi.getCheckRecordList, ({ params, user }) => {
  const check = readCheck(params.checklistId, user)
  if (Number(params.type) === REGIONAL) return regionalForms(check)
  return [
    { filename: title, documentType: RECORD },
    ...noticesOf(check.checklistId).map(() => ({ filename: '责令改正通知书', documentType: NOTICE })),
  ]
})

const office = (unitId: string) => lawParam(unitId, 'office_name')

answer(inspectionPaperApi.getCheckRecordPdf, ({ params, user }) => {
  const { documentType, infoId } = params.inspectionDocument
  const check = readCheck(params.checklistId, user)
  if (documentType === NOTICE) {
    const notice =
      noticesOf(check.checklistId).find((one) => one.id === infoId) ?? refuse('责令改正通知书不存在')
    return loose(correctionNoticePaper(notice, check.inspObject, office(check.unitId)))
  }
  if (![RECORD, ...regionalForms(check).map((form) => form.documentType)].includes(documentType))
    refuse('文书不存在')
  if (params.isShowInspPhoto !== 0) return recordFile(check, documentType)
  const facts = { ...factsOf(check, documentType), photos: [] }
  return loose(inspectionRecordPaper(facts, check.signings[documentType]))
})

answer(inspectionPaperApi.getCheckRecordPdfNoNoticeId, ({ params, user }) => {
  const check = readCheck(params.checklistId, user)
  const notice = { ...params, noticeDate: noticeDay(noticeAbout(params)) }
  return loose(correctionNoticePaper(notice, check.inspObject, office(check.unitId)))
})

answer(inspectionPaperApi.saveCheckBillSign, ({ params, user }) => {
  const check = readCheckToChange(params.checklistId, user)
  const paper = papers.get(params.fileId)
  if (paper?.checklistId !== check.checklistId) refuse('文书不存在')
  const { sign } = params
  const { documentType } = paper
  const former = check.signings[documentType]
  if (!sign || (sign !== former?.sign && !areStoredFiles(sign, 'agri-law-server/insp/sign')))
    refuse('签名失败')
  const lacks = inspectionSigningFault({
    ...check,
    inspChecklistPersonList: check.officers,
    isExistsSubjectInsp: itemsOf(check.checklistId).length > 0,
  })
  if (lacks) refuse(lacks)
  const shown = recordPaper(check, documentType)
  if (paper.file?.mark !== hashOfPaper(asSigned(former?.words, shown)))
    refuse('检查记录已更改，请重新查看后再签字')
  const personOpinion = params.personOpinion.trim()
  // His opinion can change beside the signature that stands there.
  const signTime = sign === former?.sign ? former.signTime : now()
  const signing = { sign, personOpinion, signTime }
  const signed = recordPaper(check, documentType, signing)
  const words = former?.words ? asSigned(withoutSignatures(former.words), signed) : signed
  const signings = { ...check.signings, [documentType]: { ...signing, words } }
  const isInspComplete = recordForms(check).every((form) => signings[form.documentType]) ? '1' : '0'
  checklists.save({ checklistId: check.checklistId, signings, sign, personOpinion, isInspComplete })
})

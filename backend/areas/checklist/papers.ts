import { inspectionPaperApi, type InspectionDocument, type InspectionPaper } from '@/api/inspection/papers'
import { correctionNoticePaper } from '../../documents/papers/correctionNotice'
import { inspectionRecordPaper, type InspectionFacts } from '../../documents/papers/inspectionRecord'
import { asSigned, hashOfPaper, paperPdf, withoutSignatures, type Paper } from '../../documents/papers/paper'
import { inspectionSigningFault } from '@/rules/inspectionSteps'
import { productLabels } from '@/rules/products'
import { answer, refuse } from '../../server/answer'
import { collection } from '../../server/collection'
import { areFileStoreAddresses, removeStoredFile, lazyFile, storedPath, storeFile } from '../../server/files'
import { now } from '../../server/now'
import { writeWithoutNoting } from '../../server/transaction'
import { withWholeAddress } from '../area'
import { lawParam } from '../common'
import { refuseUnlessPrintable, storePaper, type PaperFile } from '../case/keptPaper'
import { lawTypes } from '../lawType'
import { units } from '../units'
import {
  checklists,
  inspectionTimeOf,
  firstValuesOfInspection,
  requireCheck,
  requireCheckToChange,
  type Checklist,
} from './inspections'
import { noticeOfFinding, noticeDay, notices, noticesOf } from './notices'
import { actOf, chosenItems, itemsOf, photosOf, productsOf, partyItems, type StoredItem } from './records'

/** The PDF of one form of an inspection's record. */
interface StoredPaper {
  id: string
  checklistId: string
  documentType: string
  file?: PaperFile
}
const papers = collection<StoredPaper>('inspectionPapers', () => [])

/** The `documentType` of an inspection's record. */
const RECORD = 'A1'
/** The `documentType` of a correction notice. */
const NOTICE = 'A2'
/** Some regions have a form of the record for each law type. Its `documentType` is this letter with the type's code. */
const REGIONAL_FORM = 'B'
const recordTitle = '执法检查记录表'

const withActName = (item: StoredItem) => ({ ...item, name: actOf(item).name })

/** The fields of a product that its record prints beside the name, with their labels. */
const printedFields = ({ productDate, lawTypeCode }: { productDate?: string; lawTypeCode: string }) =>
  [
    ['brand', '商标'],
    // This number has another name for each law type. The other labels fit all of them.
    ['productCode', productLabels(lawTypeCode).productCode],
    ['company', '生产单位'],
    ['companyCode', '许可证号'],
    ['cargoOwner', '货主'],
    ['spec', '规格'],
    // Only animals and their products have a date of their own. Elsewhere it is written with the batch.
    ['batch', productDate ? '批号' : '生产日期/批号'],
    ['amount', '数量'],
    ['productDate', '生产日期'],
  ] as const

/** A regional form prints the facts of one law type. */
function factsOf(check: Checklist, documentType: string): InspectionFacts {
  const isRegional = documentType.startsWith(REGIONAL_FORM)
  const lawTypeCode = isRegional ? documentType.slice(REGIONAL_FORM.length) : ''
  const isOnForm = (code: string) => !lawTypeCode || code === lawTypeCode
  const itemsOfParty = partyItems(check.checklistId).filter((item) => isOnForm(actOf(item).type))
  const products = productsOf(check.checklistId)
    .filter((product) => isOnForm(product.lawTypeCode))
    .map((product) => ({ product, items: itemsOf(check.checklistId, product.id) }))
  const allItems = [...itemsOfParty, ...products.flatMap(({ items }) => items)]
  const lawTypeName = lawTypes.find((type) => type.code === lawTypeCode)?.fullName ?? ''
  return {
    // Inspections of older versions lack newer fields, which get their first values here.
    ...firstValuesOfInspection,
    ...check,
    title: lawTypeName + recordTitle,
    inspTime: inspectionTimeOf(check),
    asksOpinion: !isRegional,
    party: check.inspObject && withWholeAddress(check.inspObject),
    itemsOfParty: itemsOfParty.map(withActName),
    products: products.map(({ product, items }) => ({
      name: product.name || product.productVariety || '',
      about: printedFields(product)
        .flatMap(([field, label]) => (product[field] ? `${label}：${product[field]}` : []))
        .join('，'),
      items: items.map(withActName),
    })),
    photos: allItems.flatMap((item) =>
      photosOf(item.id).map((photo) => ({ picture: photo.photoImage, caption: actOf(item).name })),
    ),
  }
}

const storedPaperOf = (checklistId: string, documentType: string) =>
  papers.where('checklistId', checklistId).find((one) => one.documentType === documentType)

/** The regional forms of an inspection: one for each law type of its products, and of its items at the party. */
function regionalForms({ checklistId: id }: Checklist): InspectionDocument[] {
  const codes = new Set([
    ...partyItems(id).map((item) => actOf(item).type),
    ...productsOf(id).map((one) => one.lawTypeCode),
  ])
  const types = lawTypes.filter((type) => codes.has(type.code))
  // An inspection that checks nothing yet has a single form, for no law type.
  return types.length
    ? types.map(({ code, fullName }) => ({
        filename: fullName + recordTitle,
        documentType: REGIONAL_FORM + code,
      }))
    : [{ filename: recordTitle, documentType: REGIONAL_FORM }]
}

/** The `regionType` of a unit that uses regional forms, and the `type` of a request that asks for them. */
const REGIONAL = 2

/** The forms of the inspection's record that are signed in its unit, each with the name of its template. */
export const recordForms = (check: Checklist) =>
  units.get(check.unitId)?.regionType === REGIONAL
    ? regionalForms(check).map((form) => ({ ...form, template: '' }))
    : [
        {
          filename: recordTitle,
          documentType: RECORD,
          template: 'TEMPLATE_CHINA_INSPECTION_CHECKLIST_1.docx',
        },
      ]

export function removePapersAndNotices(checklistId: string) {
  for (const { id, file } of papers.where('checklistId', checklistId)) {
    if (file) removeStoredFile(storedPath(file.address))
    papers.remove(id)
  }
  notices.remove(noticesOf(checklistId).map((notice) => notice.id))
}

/**
 * Makes the PDF of a notice, or of a record without its photos. Each request makes a new file. Its address is stored
 * nowhere, and nothing removes it.
 */
async function unsignablePaper(paper: Paper): Promise<InspectionPaper> {
  const filepath = storeFile(await paperPdf(paper), `${paper.title}.pdf`, 'documents')
  return { filepath, fileId: '', sign: '', personOpinion: '' }
}

/** The record with its present signature, or with the new one in `signing`. */
const recordPaper = (check: Checklist, documentType: string, signing = check.signings[documentType]) =>
  inspectionRecordPaper(factsOf(check, documentType), signing)

/**
 * The record's PDF, as it is shown and signed. It is made anew only if the record says something else by now, or if a
 * picture was missing.
 */
async function recordFile(check: Checklist, documentType: string): Promise<InspectionPaper> {
  const signing = check.signings[documentType]
  const paper = recordPaper(check, documentType)
  const stored =
    storedPaperOf(check.checklistId, documentType) ??
    papers.save({ checklistId: check.checklistId, documentType })
  refuseUnlessPrintable(paper)
  const file = await storePaper(paper, paper.title, { file: stored.file, words: signing?.words })
  // The inspection may have been deleted while the file was made.
  if (file !== stored.file && papers.get(stored.id)) papers.save({ id: stored.id, file })
  return {
    // The hash of the shown paper (`mark`) comes back with the party's signature, and says which version it has read.
    fileId: `${stored.id}/${file.mark}`,
    sign: signing?.sign ?? '',
    personOpinion: signing?.personOpinion ?? '',
    filepath: file.address,
  }
}

/**
 * The address of a form of the record as PDF, for lists that offer many records: the file is made when somebody opens
 * it.
 */
export function recordAddress(check: Checklist, documentType: string) {
  const paper = asSigned(check.signings[documentType]?.words, recordPaper(check, documentType))
  const path = `checklists/${check.checklistId}/${hashOfPaper(paper)}.pdf`
  return lazyFile(path, `${paper.title}.pdf`, () => paperPdf(paper))
}

answer(inspectionPaperApi.getCheckRecordList, ({ params, user }) => {
  const check = requireCheck(params.checklistId, user)
  if (Number(params.type) === REGIONAL) return regionalForms(check)
  // The entries of notices have no id: the app opens notices from a list of their own.
  return [
    { filename: recordTitle, documentType: RECORD },
    ...noticesOf(check.checklistId).map(() => ({ filename: '责令改正通知书', documentType: NOTICE })),
  ]
})

/**
 * A notice is issued by the authority that its inspection names. An inspection without a number names none yet, so the
 * name that the unit used last takes its place. Officers may overwrite that one in any other document.
 */
const officeNameOf = (check: Checklist) => check.officeName || lawParam(check.unitId, 'office_name')

answer(inspectionPaperApi.getCheckRecordPdf, ({ params, user }) => {
  const { documentType, infoId } = params.inspectionDocument
  const check = requireCheck(params.checklistId, user)
  if (documentType === NOTICE) {
    const notice =
      noticesOf(check.checklistId).find((one) => one.id === infoId) ?? refuse('责令改正通知书不存在')
    return unsignablePaper(correctionNoticePaper(notice, check.inspObject, officeNameOf(check)))
  }
  if (![RECORD, ...regionalForms(check).map((form) => form.documentType)].includes(documentType))
    refuse('文书不存在')
  // The officer only looks at the record, so the file that is stored for him is no change of his
  // (`writeWithoutNoting`).
  if (params.isShowInspPhoto !== 0) return writeWithoutNoting(() => recordFile(check, documentType))
  const facts = { ...factsOf(check, documentType), photos: [] }
  return unsignablePaper(inspectionRecordPaper(facts, check.signings[documentType]))
})

/** Shows a notice as it stands in the officer's form, though he hasn't saved it. */
answer(inspectionPaperApi.getCheckRecordPdfNoNoticeId, ({ params, user }) => {
  const check = requireCheck(params.checklistId, user)
  const storedNotice = noticeOfFinding(params)
  const notice = { ...params, noticeDate: noticeDay(storedNotice) }
  return unsignablePaper(correctionNoticePaper(notice, check.inspObject, officeNameOf(check)))
})

answer(inspectionPaperApi.saveCheckBillSign, ({ params, user }) => {
  const check = requireCheckToChange(params.checklistId, user)
  const [paperId, shownMark] = params.fileId.split('/')
  const paper = papers.get(paperId)
  if (paper?.checklistId !== check.checklistId) refuse('文书不存在')
  const { sign } = params
  const { documentType } = paper
  const formerSigning = check.signings[documentType]
  if (!sign || (sign !== formerSigning?.sign && !areFileStoreAddresses(sign, 'agri-law-server/insp/sign')))
    refuse('签名失败')
  // For the signing, items at the party itself and items in products count alike, so `isExistsSubjectInsp` stands for
  // both.
  const whyUnsignable = inspectionSigningFault({
    ...check,
    inspChecklistPersonList: check.officers,
    isExistsSubjectInsp: chosenItems(check.checklistId).length > 0,
  })
  if (whyUnsignable) refuse(whyUnsignable)
  // The party signs only the paper that it was shown. A colleague may have changed the inspection since.
  const currentPaper = recordPaper(check, documentType)
  if (shownMark !== hashOfPaper(asSigned(formerSigning?.words, currentPaper)))
    refuse('检查记录已更改，请重新查看后再签字')
  const personOpinion = params.personOpinion.trim()
  // If only the party's opinion changes, its signature stays, and so does the time of signing.
  const signTime = sign === formerSigning?.sign ? formerSigning.signTime : now()
  const signing = { sign, personOpinion, signTime }
  const signedPaper = recordPaper(check, documentType, signing)
  // A record that was signed before keeps the words of its first signing. The former signature and opinion are removed
  // from them first, because this record prints the opinion as a declaration (`says`), which `asSigned` would keep
  // beside an unchanged signature.
  const words = formerSigning?.words
    ? asSigned(withoutSignatures(formerSigning.words), signedPaper)
    : signedPaper
  const signings = { ...check.signings, [documentType]: { ...signing, words } }
  const isInspComplete = recordForms(check).every((form) => signings[form.documentType]) ? '1' : '0'
  checklists.save({ checklistId: check.checklistId, signings, sign, personOpinion, isInspComplete })
})

import { writOperations, type CaseWritGroup } from '@/api/caseWrit'
import { approvalSheets } from '@/rules/approvalSheets'
import { decisionNumber } from '@/rules/caseNumber'
import { writPath } from '@/rules/caseWrits'
import { answer, refuse } from '../../server/answer'
import { documentsOfCase, paperAddressOf } from '../case/caseDocuments'
import { requireCaseInfo } from '../case/caseInfo'
import { printSheet, sheetsOfCase } from './sheets'

/** Whoever approves a step of a case can open the papers of that case by these operations. */

/** These fields of a document's row hold ids and paths of files, by which no officer can tell which paper it is. */
const idAndPathFields = ['id', 'proofId', 'images', 'sign']

answer(writOperations.signatureExamineGpList, ({ params: { gpId }, user }) => {
  const caseInfo = requireCaseInfo({ gpId }, user)
  // `isList` 0 stands for a single paper, 1 for all papers of a kind.
  const sheets: CaseWritGroup[] = sheetsOfCase(gpId).map(({ id, writCode, updateTimeStr }) => ({
    // A case may have several sheets of a kind. The day tells them apart.
    name: `${approvalSheets[writCode].name}（${String(updateTimeStr)}）`,
    isList: 0,
    code: writCode,
    gpId,
    writId: id,
  }))
  // The kinds `photocopy` and `photocopies` have no `writPath`: whoever approves a step can't open such documents.
  const documents: CaseWritGroup[] = documentsOfCase(caseInfo)
    .filter(({ kind }) => writPath(kind.code))
    .map(({ kind, records }) => ({
      name: kind.name,
      isList: 1,
      code: kind.code,
      // `listRow` is the document as the list of its kind shows it. Its texts tell which document it is.
      writList: records.map(({ id, createTime, listRow, ...record }) => {
        const shownRow = { ...listRow, caseNo: decisionNumber(listRow.caseNo) }
        const texts = Object.entries(shownRow).flatMap(([field, value]) =>
          typeof value === 'string' && value && !idAndPathFields.includes(field) ? [value] : [],
        )
        // The app shows the first two texts, and the time.
        const [valueOne = kind.name, valueTwo = ''] = texts
        // A piece of evidence (`gp_proof_image`) may be a copy, a video or a recording. The app knows these by their
        // `type`, and shows the file itself.
        const { type, images } = record as { type?: number; images?: string }
        return { valueOne, valueTwo, valueThree: createTime, gpId, writId: id, type, image: images }
      }),
    }))
  return [...sheets, ...documents]
})

/** Answers the address of a paper's file. `group` and `kind` in the path name the kind of paper. */
answer(writOperations.make, ({ params: { group, kind, id, gpId }, user }) => {
  const isAskedKind = (code: string) => {
    const path = writPath(code)
    return path?.group === group && path.kind === kind
  }
  const caseInfo = requireCaseInfo({ gpId }, user)
  const sheet = sheetsOfCase(gpId).find((one) => one.id === id && isAskedKind(one.writCode))
  if (sheet) return printSheet(id, user)
  const documents = documentsOfCase(caseInfo).find(
    (one) => isAskedKind(one.kind.code) && one.records.some((record) => record.id === id),
  )
  return documents ? paperAddressOf(documents.kind.code, id, user) : refuse('文书不存在')
})

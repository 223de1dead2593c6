import { writOperations, type CaseWritGroup } from '@/api/caseWrit'
import { approvalSheets } from '@/rules/approvalSheets'
import { writPath } from '@/rules/caseWrits'
import { answer, refuse } from '../../server/answer'
import { documentsOfCase, paperOf } from '../case/caseDocuments'
import { readCaseInfo } from '../case/caseInfo'
import { printSheet, sheetsOfCase } from './sheets'

/** All papers of a case, for those who approve one of its steps. */

/** Of a row: what no officer knows a paper by. */
const unsaid = ['id', 'proofId', 'images', 'sign']

answer(writOperations.signatureExamineGpList, ({ params: { gpId }, user }) => {
  const caseInfo = readCaseInfo({ gpId }, user)
  const sheets: CaseWritGroup[] = sheetsOfCase(gpId).map(({ id, writCode }) => ({
    name: approvalSheets[writCode].name,
    isList: 0,
    code: writCode,
    gpId,
    writId: id,
  }))
  const documents: CaseWritGroup[] = documentsOfCase(caseInfo)
    .filter(({ kind }) => writPath(kind.code))
    .map(({ kind, records }) => ({
      name: kind.name,
      isList: 1,
      code: kind.code,
      writList: records.map(({ id, createTime, row, ...record }) => {
        const [valueOne = kind.name, valueTwo = ''] = Object.entries(row).flatMap(([field, value]) =>
          typeof value === 'string' && value && !unsaid.includes(field) ? [value] : [],
        )
        const { type, images } = record as { type?: number; images?: string }
        return { valueOne, valueTwo, valueThree: createTime, gpId, writId: id, type, image: images }
      }),
    }))
  return [...sheets, ...documents]
})

answer(writOperations.make, ({ params: { group, kind, id, gpId }, user }) => {
  const isIt = (code: string) => {
    const path = writPath(code)
    return path?.group === group && path.kind === kind
  }
  const caseInfo = readCaseInfo({ gpId }, user)
  const sheet = sheetsOfCase(gpId).find((one) => one.id === id && isIt(one.writCode))
  if (sheet) return printSheet(id, user)
  const found = documentsOfCase(caseInfo).find(
    (one) => isIt(one.kind.code) && one.records.some((record) => record.id === id),
  )
  return found ? paperOf(found.kind.code, id, user) : refuse('文书不存在')
})

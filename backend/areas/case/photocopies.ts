import { photocopyApi, type Photocopy } from '@/api/case/photocopy'
import { photocopyPaper } from '../../documents/papers/extraction'
import { asSigned, paperPdf, withSigningDays } from '../../documents/papers/paper'
import { answer, refuse } from '../../server/answer'
import { areFileStoreAddresses, storeFile } from '../../server/files'
import { caseDocuments } from './caseDocuments'
import { requireCaseInfo, recordsOfCase } from './caseInfo'
import { templateRow, mayUse, templates } from './templates'

const copies = caseDocuments<Photocopy>(
  'photocopy',
  // Copies are saved several at a time, by the operation below.
  { ...photocopyApi, save: undefined },
  {
    row: ({ typeName, images, sign }) => ({ typeName, images, sign }),
    paper: photocopyPaper,
    accept: (sent) => (areFileStoreAddresses(sent.images ?? '') ? sent : refuse('文件有误，请重新上传')),
  },
)

answer(photocopyApi.save, ({ params, user }) => {
  // A copy that brings a new signature is only signed: changes of its name or images are ignored.
  for (const one of params) copies.signOrSave(one, user)
})

answer(photocopyApi.manyDownload, async ({ params, user }) => {
  const copiesOfCase = recordsOfCase(copies.records, requireCaseInfo({ gpId: params.id }, user))
  const papers = copiesOfCase.map((one) => {
    const signedPaper = one.words
    const currentPaper = withSigningDays(photocopyPaper(one), one.signedOn)
    // Each copy keeps the words under which it was signed.
    return asSigned(signedPaper, currentPaper)
  })
  const blocks = papers.flatMap((paper) => [...paper.blocks, { gap: 24 }])
  const { title } = photocopyPaper({})
  return storeFile(await paperPdf({ title, blocks }), '影印证据.pdf', 'documents')
})

answer(photocopyApi.manySign, ({ params, user }) => {
  const { gpId, ...signatureWithOpinion } = params
  for (const { id } of recordsOfCase(copies.records, requireCaseInfo({ gpId }, user)))
    copies.signOrSave({ gpProofPhotocopyId: id, ...signatureWithOpinion }, user)
})

answer(photocopyApi.templatePhotocopy, ({ user }) =>
  templates.filter((one) => one.officialDoc === 'photocopy' && mayUse(one, user)).map(templateRow),
)

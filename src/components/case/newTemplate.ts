import { gpBasicApi } from '@/api/case/investigation'
import type { TemplateHead, TemplateKind } from '@/api/case/template'
import { ok } from '@/api/operation'
import { currentCase, caseReference, caseReferenceFor } from '@/services/openCase'
import { currentUser } from '@/services/session'

const records = { siterecord: 'siteRecord', sealrecord: 'sealRecord' } as const

/** Asks for the texts that were kept for a kind of record. */
export const templatesFor = (officialDoc: TemplateKind) => ({
  ...caseReferenceFor(records[officialDoc]),
  officialDoc,
})

/**
 * The acts of an investigation as they stand now; the case in hand may be older. A fine on the spot has one, which
 * only its facts are about.
 */
async function actsOf(officialDoc: TemplateHead['officialDoc']) {
  const { lawTypeCode = '', lawEhaviorId = '' } = currentCase() ?? {}
  const { gpId: id } = caseReference()
  if (!id) return officialDoc === 'spot_fact' ? lawEhaviorId : ''
  const reply = await gpBasicApi.queryLawEhaviorClassifyById({ lawTypeCode, id })
  return ok(reply) ? reply.data.gpBasicEhaviorList.map((act) => act.lawEhaviorId).join() : lawEhaviorId
}

/** Whose a new template is, and for which kind of case it was written. */
export async function templateHead(
  officialDoc: TemplateHead['officialDoc'],
  templateName: string,
  limitCtrl: string,
): Promise<TemplateHead> {
  const user = currentUser()
  return {
    officialDoc,
    templateName,
    limitCtrl,
    lawTypeCode: currentCase()?.lawTypeCode ?? '',
    lawEhaviorId: await actsOf(officialDoc),
    companyId: user?.companyDTO.id ?? '',
    createByName: user?.name ?? '',
    createById: user?.id ?? '',
  }
}

import { gpBasicApi } from '@/api/case/investigation'
import type { TemplateHead, TemplateKind } from '@/api/case/template'
import { ok } from '@/api/operation'
import { caseInHand, caseReference, referenceOf } from '@/services/openCase'
import { currentUser } from '@/services/session'

const records = { siterecord: 'siteRecord', sealrecord: 'sealRecord' } as const

/** Asks for the texts that were kept for a kind of record. */
export const templatesFor = (officialDoc: TemplateKind) => ({
  ...referenceOf(records[officialDoc]),
  officialDoc,
})

/** The acts of an investigation as they stand now; the case in hand may be older. */
async function actsOf(id: string, lawTypeCode: string) {
  const reply = await gpBasicApi.queryLawEhaviorClassifyById({ lawTypeCode, id })
  return ok(reply) ? reply.data.gpBasicEhaviorList.map((act) => act.lawEhaviorId).join() : undefined
}

/** Whose a new template is, and for which kind of case it was written. */
export async function templateHead(
  officialDoc: TemplateHead['officialDoc'],
  templateName: string,
  limitCtrl: string,
): Promise<TemplateHead> {
  const user = currentUser()
  const held = caseInHand()
  const { gpId } = caseReference()
  const lawTypeCode = held?.lawTypeCode ?? ''
  const known = held?.lawEhaviorId ?? ''
  return {
    officialDoc,
    templateName,
    limitCtrl,
    lawTypeCode,
    lawEhaviorId: gpId ? ((await actsOf(gpId, lawTypeCode)) ?? known) : known,
    companyId: user?.companyDTO.id ?? '',
    createByName: user?.name ?? '',
    createById: user?.id ?? '',
  }
}

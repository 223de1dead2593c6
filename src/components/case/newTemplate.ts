import { gpBasicApi } from '@/api/case/investigation'
import type { TemplateHead, TemplateKind } from '@/api/case/template'
import { ok } from '@/api/operation'
import { currentCase, caseReference, caseReferenceFor } from '@/services/openCase'
import { currentUser } from '@/services/session'

/**
 * The kind of document that each kind of template is for. Some kinds exist in investigations only: then the query for
 * their templates doesn't name a fine on the spot.
 */
const documentKindFor = { siterecord: 'siteRecord', sealrecord: 'sealRecord' } as const

export const templateQuery = (officialDoc: TemplateKind) => ({
  ...caseReferenceFor(documentKindFor[officialDoc]),
  officialDoc,
})

/** The ids of the acts that a template is about, joined by ",". */
async function actIdsFor(officialDoc: TemplateHead['officialDoc']) {
  const { lawTypeCode = '', lawEhaviorId = '' } = currentCase() ?? {}
  const { gpId: investigationId } = caseReference()
  // A fine on the spot has one act, and only the text of its facts is about it.
  if (!investigationId) return officialDoc === 'spot_fact' ? lawEhaviorId : ''
  // An investigation is read again: a colleague may have added acts.
  const reply = await gpBasicApi.queryLawEhaviorClassifyById({ lawTypeCode, id: investigationId })
  return ok(reply) ? reply.data.gpBasicEhaviorList.map((act) => act.lawEhaviorId).join() : lawEhaviorId
}

/**
 * The fields of a new template besides its text: whose it is, who may use it, and for which kind of case it was
 * written.
 */
export async function templateHead(
  officialDoc: TemplateHead['officialDoc'],
  templateName: string,
  whoMayUse: string,
): Promise<TemplateHead> {
  const user = currentUser()
  return {
    officialDoc,
    templateName,
    limitCtrl: whoMayUse,
    lawTypeCode: currentCase()?.lawTypeCode ?? '',
    lawEhaviorId: await actIdsFor(officialDoc),
    companyId: user?.companyDTO.id ?? '',
    createByName: user?.name ?? '',
    createById: user?.id ?? '',
  }
}

import type { TemplateHead } from '@/api/case/template'
import { caseInHand } from '@/services/openCase'
import { currentUser } from '@/services/session'

/** Whose a new template is, and for which kind of case it was written. */
export function templateHead(
  officialDoc: TemplateHead['officialDoc'],
  templateName: string,
  limitCtrl: string,
): TemplateHead {
  const user = currentUser()
  const held = caseInHand()
  return {
    officialDoc,
    templateName,
    limitCtrl,
    lawTypeCode: held?.lawTypeCode ?? '',
    lawEhaviorId: held?.lawEhaviorId ?? '',
    companyId: user?.companyDTO.id ?? '',
    createByName: user?.name ?? '',
    createById: user?.id ?? '',
  }
}

import { checkItemsApi } from '@/api/inspection/items'
import { SENSITIVE_TEXT, answer, forbid, page, refuse, REPEAT } from '../../server/answer'
import { collection } from '../../server/collection'
import type { Account } from '../accounts'
import { FORBIDDEN_WORDS } from '../case/templates'
import { requireCheck, requireCheckToChange } from './inspections'
import { addActs } from './items'
import { chosenItems } from './records'

interface Template {
  id: string
  templateName: string
  useRange: string
  createById: string
  unitId: string
  /** The ids of the unlawful acts that the template adds to an inspection. */
  acts: string[]
}

/** The `useRange` of a template that the author's whole unit may use. */
const WHOLE_UNIT = '2'
const templates = collection<Template>('inspectionItemTemplates', () => [])

const mayUse = (template: Template, user: Account) =>
  template.createById === user.id || (template.useRange === WHOLE_UNIT && template.unitId === user.unitId)

answer(checkItemsApi.saveTemplate, ({ params, user }) => {
  requireCheck(params.checklistId, user)
  const templateName = params.templateName.trim()
  if (!templateName) refuse('模板名称不能为空！')
  if (FORBIDDEN_WORDS.test(templateName)) refuse('模板中存在敏感词汇', SENSITIVE_TEXT)
  if (templates.find((one) => one.templateName === templateName && mayUse(one, user)))
    refuse('模板名称重复', REPEAT)
  const actIds = chosenItems(params.checklistId).map((item) => item.lawEhaviorId)
  if (!actIds.length) refuse('请选择检查项目')
  templates.save({
    templateName,
    useRange: String(params.useRange),
    createById: user.id,
    unitId: user.unitId,
    acts: actIds,
  })
})

answer(checkItemsApi.getTemplateList, ({ params, user }) =>
  page(templates.filter((one) => mayUse(one, user)).reverse(), params, ({ id, ...template }) => ({
    ...template,
    templateId: id,
  })),
)

answer(checkItemsApi.importTemplate, ({ params, user }) => {
  requireCheckToChange(params.checklistId, user)
  const template = templates.get(params.templateId)
  if (!template || !mayUse(template, user)) refuse('模板不存在')
  addActs(params.checklistId, template.acts)
})

answer(checkItemsApi.delTemplate, ({ params, user }) => {
  const template = templates.get(params.templateId) ?? refuse('模板不存在')
  if (template.createById !== user.id) forbid()
  templates.remove(template.id)
})

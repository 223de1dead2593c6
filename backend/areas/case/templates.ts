import {
  createTemplateApi,
  templateApi,
  type Template as ShownTemplate,
  type TemplateHead,
} from '@/api/case/template'
import { SENSITIVE_TEXT, answer, page, refuse, REPEAT } from '../../server/answer'
import { evidenceTemplates } from '../../sample/evidenceTemplates'
import { questionTemplates } from '../../sample/questionTemplates'
import { collection } from '../../server/collection'
import type { Account } from '../accounts'

interface Template extends ShownTemplate {
  /** What it is for, such as "inquiry" for the questions of an inquiry, or "image" for extraction sheets. */
  officialDoc: string
  /**
   * The pieces of evidence that a template for extraction sheets proposes: the class of each (`classifyName`), its own
   * name (`typeName`), and the kind of its files (`type`), such as 2 for photos.
   */
  slots?: { classifyName: string; typeName: string; type: number }[]
  lawTypeCode: string
  lawEhaviorId: string
  /** Empty for an official template, like `unitId`. */
  createById: string
  unitId: string
}

/** The fields that all official templates share. */
const official = { limitCtrl: 'all', lawTypeCode: '', lawEhaviorId: '', createById: '', unitId: '' }

export const templates = collection<Template>('templates', () =>
  [
    {
      officialDoc: 'siterecord',
      templateName: '农资经营门店现场检查',
      content:
        '执法人员出示执法证件、说明来意后，在当事人陪同下对其经营场所进行检查。经营场所悬挂营业执照和经营许可证，货架上陈列的农药、种子、肥料摆放有序。执法人员逐一查验产品标签、登记证号和生产日期，并查阅了进销货台账。',
    },
    {
      officialDoc: 'siterecord',
      templateName: '种子生产基地现场勘验',
      content:
        '勘验地点为种子生产基地，四周以沟渠为界。执法人员对地块面积、种植品种和隔离情况进行了勘验，并对田间标牌、植株长势拍照取证。',
    },
    {
      officialDoc: 'sealrecord',
      templateName: '查封涉案农资现场',
      content:
        '执法人员当场告知当事人查封的理由、依据以及依法享有的权利、救济途径，听取了当事人的陈述和申辩，对涉案物品逐件清点、登记造册后加贴封条，并交由当事人妥善保管。',
    },
    ...questionTemplates.map((one) => ({ ...one, officialDoc: 'inquiry' })),
    ...evidenceTemplates.map((one) => ({ ...one, officialDoc: 'image' })),
  ].map((one, i) => ({ ...official, ...one, id: String(i + 1) })),
)

/** Whether a template is official, the officer's own, or shared within his unit. */
export const mayUse = (one: Template, user: Account) =>
  one.limitCtrl === 'all' ||
  one.createById === user.id ||
  (one.limitCtrl === 'company' && one.unitId === user.unitId)

export const templateRow = ({ id, templateName, limitCtrl, questionVOList }: Template) => ({
  id,
  templateName,
  limitCtrl,
  ...(questionVOList && { questionCount: questionVOList.length }),
})

answer(templateApi.myList, ({ params, user }) => {
  const usable = templates.filter((one) => one.officialDoc === params.officialDoc && mayUse(one, user))
  const newestFirst = usable.reverse()
  return page(newestFirst, params, templateRow)
})

answer(templateApi.queryById, ({ params, user }) => {
  const template = templates.get(params.id)
  if (!template || !mayUse(template, user)) refuse('模板不存在')
  if (!template.slots) return template
  // Of the evidence in `slots` the app shows only the classes, each once.
  const classNames = [...new Set(template.slots.map((one) => one.classifyName))]
  const imageVOList = classNames.map((classifyName, i) => ({
    gpTemplateId: template.id,
    classifyName,
    classifyOrderNo: i + 1,
  }))
  return { ...template, imageVOList }
})

/** Words that no template may hold, because documents would copy them. */
export const FORBIDDEN_WORDS = /赌博|毒品|色情/

type NewTemplate = Pick<Template, 'officialDoc' | 'templateName' | 'limitCtrl' | 'lawTypeCode'> &
  Partial<Template>

export function createTemplate(
  sent: NewTemplate & Partial<Pick<TemplateHead, 'companyId' | 'createByName'>>,
  user: Account,
) {
  // The app names the officer and his unit. What is stored about them comes from his login instead.
  const { companyId: _, createByName: __, ...template } = sent
  if (FORBIDDEN_WORDS.test(JSON.stringify(template))) refuse('模板中存在敏感词汇', SENSITIVE_TEXT)
  const sameName = templates.find(
    (one) =>
      one.officialDoc === sent.officialDoc &&
      one.templateName === sent.templateName &&
      one.createById === user.id,
  )
  if (sameName) refuse('模板名称重复', REPEAT)
  return templates.save({
    ...template,
    limitCtrl: sent.limitCtrl === 'company' ? 'company' : 'myself',
    createById: user.id,
    unitId: user.unitId,
  })
}

for (const create of Object.values(createTemplateApi))
  answer(create, ({ params, user }) => void createTemplate(params, user))

import type { FactsVariable } from '@/api/case/factsForm'
import { onsitePunishApi } from '@/api/onsitePunish'
import { partyAddress, partyName } from '@/rules/checkObject'
import { dayText } from '@/rules/penaltySentence'
import { productFields } from '@/rules/products'
import { SENSITIVE_TEXT, answer, page, refuse } from '../../../server/answer'
import { now } from '../../../server/now'
import { mayChange } from '../../../server/rights'
import { wholeAddress } from '../../area'
import { createTemplate, mayUse, FORBIDDEN_WORDS, templates } from '../templates'
import { caseProducts } from '../products'
import { requireSimpleCase, simpleCases, type SimpleCase } from './cases'
import { actMayInvolveProducts } from './rows'

/**
 * The facts in the older form of a fine on the spot: the officer answers questions, and the back end composes a text
 * from the answers.
 */

/**
 * Where the officers had the clue from. The first option stands for no answer, the last one for a text that the officer
 * types.
 */
const clueSources = ['请选择', '日常巡查', '群众举报', '上级交办', '其他']
const OTHER_SOURCE = clueSources.length - 1

/** With this status the officer is asked a question. `required` says whether he must answer it ("Y") or not ("N"). */
const asked = { status: 2 } as const

/**
 * Asks which products the case is about. Those that the case has are filled in. If there is only one, the officer can't
 * leave it out; otherwise the list may be empty.
 */
function productQuestion(record: SimpleCase): FactsVariable {
  const products = caseProducts.where('simpleProcedureId', record.id).map((product) => ({
    ...productFields(product),
    lawTypeCode: product.lawTypeCode,
    onsiteProductId: product.id,
  }))
  const sharedFields = { ...asked, id: 'products', name: '涉案产品' }
  return products.length === 1
    ? { ...sharedFields, required: 'Y', type: 'product', product: products[0] }
    : { ...sharedFields, required: 'N', type: 'productArray', productList: products }
}

/** `statementOf` reads the answers by these ids. */
function questions(record: SimpleCase): FactsVariable[] {
  const options = (labels: string[]) => labels.map((label, value) => ({ label, value }))
  return [
    {
      ...asked,
      required: 'Y',
      id: 'time',
      name: '检查时间',
      type: 'date1',
      value: now().slice(0, 16),
    },
    {
      ...asked,
      required: 'Y',
      id: 'place',
      name: '检查地点',
      type: 'location',
      value: wholeAddress(record.simpleObjectVO.area, partyAddress(record.simpleObjectVO)),
      placeholder: '请输入检查地点',
    },
    {
      ...asked,
      required: 'Y',
      id: 'found',
      name: '线索来源',
      type: 'selectText',
      value: 0,
      valueList: options(clueSources),
    },
    ...(actMayInvolveProducts(record) ? [productQuestion(record)] : []),
    {
      ...asked,
      required: 'N',
      id: 'scene',
      name: '现场情况',
      type: 'object',
      children: [
        {
          ...asked,
          required: 'N',
          id: 'present',
          name: '当事人是否在场',
          type: 'radio',
          valueList: ['在场', '不在场'].map((label) => ({ label, value: label })),
        },
        {
          ...asked,
          required: 'N',
          id: 'evidence',
          name: '已取得证据',
          type: 'checkbox',
          valueList: ['现场照片', '产品标签', '进销货台账', '询问笔录'].map((label) => ({
            label,
            value: label,
            checked: 'false',
          })),
        },
        {
          ...asked,
          required: 'N',
          id: 'detail',
          name: '经过',
          type: 'textarea',
          placeholder: '请输入检查经过',
        },
      ],
    },
  ]
}

answer(onsitePunishApi.getDynamicForm, ({ params, user }) => {
  const { simpleCase } = requireSimpleCase(params.id, user)
  // The act decides whether the officer is asked about products, so a case without an act has no questions yet. The app
  // then sends the data of this refusal to `generate`, which composes the facts without answers.
  if (!simpleCase.lawEhaviorId) refuse('', 'D0004', { data: { onsitePunishId: simpleCase.id } })
  return { id: simpleCase.lawEhaviorId, variableList: questions(simpleCase) }
})

/** 2026年5月3日9时05分; the day alone if no hour is given. */
function timeInFacts(time: string) {
  const [, hour, minute] = /(\d{1,2}):(\d{2})/.exec(time) ?? []
  return dayText(time) + (hour ? `${Number(hour)}时${minute}分` : '')
}

function clueSourceText(question: FactsVariable | undefined) {
  const index = Number(question?.value ?? 0)
  if (index === OTHER_SOURCE) return question?.text ?? ''
  return index ? clueSources[index] : ''
}

/**
 * The products that an answer names, as the case has them now. Left out are those that have left the case, and those
 * whose name an officer has emptied.
 */
function productTexts(question: FactsVariable | undefined, caseId: string) {
  const productsOfCase = caseProducts.where('simpleProcedureId', caseId)
  const answered = question?.productList ?? (question?.product ? [question.product] : [])
  const texts: string[] = []
  for (const one of answered) {
    // A product without such an id isn't stored in the case: the answer itself describes it.
    const product = one.onsiteProductId ? productsOfCase.find(({ id }) => id === one.onsiteProductId) : one
    if (!product?.name) continue
    const details = [product.spec, product.batch].filter(Boolean).map((text) => `（${text}）`)
    texts.push(`${product.name}${details.join('')}`)
  }
  return texts
}

/**
 * The facts in whole sentences: what the officer answered, with the party, the act and the products as they are now.
 */
export function statementOf(record: SimpleCase, answers: FactsVariable[]) {
  const answered = answers.flatMap((one) => [one, ...(one.children ?? [])])
  const questionOf = (id: string) => answered.find((one) => one.id === id)
  const answerOf = (id: string) => String(questionOf(id)?.value ?? '').trim()

  const time = timeInFacts(answerOf('time') || record.createTime)
  const source = clueSourceText(questionOf('found'))
  const place = answerOf('place')
  const beginning = `${time}，${source && `根据${source}线索，`}${record.officeName}执法人员${place && `在${place}`}检查时发现，`
  const act = record.lawEhaviorName && `有${record.lawEhaviorName}的行为`
  const products = actMayInvolveProducts(record) ? productTexts(questionOf('products'), record.id) : []
  const present = answerOf('present')
  const evidence = (questionOf('evidence')?.valueList ?? []).filter((one) => one.checked === 'true')
  const sentences = [
    beginning + partyName(record.simpleObjectVO) + act,
    products.length && `涉案产品为${products.join('、')}`,
    present && `检查时当事人${present}`,
    answerOf('detail').replace(/。$/, ''),
    evidence.length && `以上事实有${evidence.map((one) => one.label).join('、')}等证据为证`,
  ]
  return sentences
    .filter(Boolean)
    .map((sentence) => `${sentence}。`)
    .join('')
}

answer(onsitePunishApi.generate, ({ params, user }) => {
  const { caseInfo, simpleCase } = requireSimpleCase(params.onsitePunishId, user)
  if (!partyName(simpleCase.simpleObjectVO)) refuse('请选择当事人', 'B0001')
  const answers = params.variableList ?? []
  const text = statementOf(simpleCase, answers)
  // The case keeps the answers, so that its facts can be composed anew when something else in it changes.
  if (mayChange(caseInfo, user)) simpleCases.save({ id: simpleCase.id, generated: { text, answers } })
  return text
})

/** The `officialDoc` of templates for such facts. */
const FACTS = 'spot_fact'

answer(onsitePunishApi.page, ({ params, user }) => {
  const { lawEhaviorId, lawTypeCode } = params
  // A template without an act or a law type fits every case, and a case without them fits every template.
  const fits = (ofTemplate: string, ofCase: string) => !ofTemplate || !ofCase || ofTemplate === ofCase
  const fitting = templates.filter(
    (one) =>
      one.officialDoc === FACTS &&
      // A template is saved in two steps. Without its text it can't be used yet.
      !!one.content &&
      mayUse(one, user) &&
      fits(one.lawEhaviorId, lawEhaviorId) &&
      fits(one.lawTypeCode, lawTypeCode),
  )
  return page(fitting.reverse(), params, ({ content = '', ...template }) => ({
    ...template,
    gpTemplateOnsiteIllegal: { illegalDesc: content },
  }))
})

/**
 * The first step of saving a template: all but its text. If the back end refuses the text in the second step, a
 * template without text remains. When the officer tries again, the new template replaces that one.
 */
answer(onsitePunishApi.saveOutTemp, ({ params, user }) => {
  const withoutText = templates.find(
    (one) =>
      one.officialDoc === FACTS &&
      one.createById === user.id &&
      one.templateName === params.templateName &&
      !one.content,
  )
  if (withoutText) templates.remove(withoutText.id)
  return { id: createTemplate({ ...params, officialDoc: FACTS, content: '' }, user).id }
})

/** The second step: the text. */
answer(onsitePunishApi.saveLawTemp, ({ params: { gpTemplateId, illegalDesc }, user }) => {
  const template = templates.get(gpTemplateId)
  if (template?.createById !== user.id) refuse('模板不存在')
  if (FORBIDDEN_WORDS.test(illegalDesc)) refuse('模板中存在敏感词汇', SENSITIVE_TEXT)
  templates.save({ id: gpTemplateId, content: illegalDesc })
})

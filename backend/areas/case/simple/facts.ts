import type { FactsVariable } from '@/api/case/factsForm'
import { onsitePunishApi } from '@/api/onsitePunish'
import { partyAddress, partyName } from '@/rules/checkObject'
import { dayText } from '@/rules/penaltySentence'
import { answer, page, refuse } from '../../../server/answer'
import { now } from '../../../server/now'
import { mayChange } from '../../../server/rights'
import { wholeAddress } from '../../area'
import { createTemplate, mayUse, SENSITIVE, templates } from '../templates'
import { caseProducts } from '../products'
import { readSimpleCase, simpleCases, type SimpleCase } from './cases'
import { mayNameProducts } from './rows'

/** The facts of an older decision: a form is answered, and a statement is composed from the answers. */

const FOUND = ['请选择', '日常巡查', '群众举报', '上级交办', '其他']

const shown = { status: 2, required: 'Y' } as const

/** One product is what the case is about; several are a list that may stay empty. */
function productQuestion({ id }: SimpleCase): FactsVariable {
  const products = caseProducts
    .where('simpleProcedureId', id)
    .map(({ name, productCode, brand, company, companyCode, spec, batch, lawTypeCode, id }) => ({
      name,
      productCode,
      brand,
      company,
      companyCode,
      spec,
      batch,
      lawTypeCode,
      onsiteProductId: id,
    }))
  const about = { ...shown, id: 'products', name: '涉案产品' }
  return products.length === 1
    ? { ...about, type: 'product', product: products[0] }
    : { ...about, required: 'N', type: 'productArray', productList: products }
}

function questions(record: SimpleCase): FactsVariable[] {
  const options = (labels: string[]) => labels.map((label, value) => ({ label, value }))
  return [
    { ...shown, id: 'time', name: '检查时间', type: 'date1', value: now().slice(0, 16) },
    {
      ...shown,
      id: 'place',
      name: '检查地点',
      type: 'location',
      value: wholeAddress(record.simpleObjectVO.area, partyAddress(record.simpleObjectVO)),
      placeholder: '请输入检查地点',
    },
    { ...shown, id: 'found', name: '线索来源', type: 'selectText', value: 0, valueList: options(FOUND) },
    ...(mayNameProducts(record) ? [productQuestion(record)] : []),
    {
      ...shown,
      id: 'scene',
      name: '现场情况',
      type: 'object',
      required: 'N',
      children: [
        {
          ...shown,
          id: 'present',
          name: '当事人是否在场',
          type: 'radio',
          required: 'N',
          valueList: ['在场', '不在场'].map((label) => ({ label, value: label })),
        },
        {
          ...shown,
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
          ...shown,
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
  const { record } = readSimpleCase(params.id, user)
  // Without an act there is no template; what is known already is enough for a first sentence.
  if (!record.lawEhaviorId) refuse('', 'D0004', { data: { onsitePunishId: record.id } })
  return { id: record.lawEhaviorId, variableList: questions(record) }
})

const writtenTime = (time: string) => {
  const [, hour, minute] = /(\d{1,2}):(\d{2})/.exec(time) ?? []
  return dayText(time) + (hour ? `${Number(hour)}时${minute}分` : '')
}

/** What the answers tell of a case, with its party, its act and its products as they are now. */
export function statementOf(record: SimpleCase, answers: FactsVariable[]) {
  const party = partyName(record.simpleObjectVO)
  const all = answers.flatMap((one) => [one, ...(one.children ?? [])])
  const of = (id: string) => all.find((one) => one.id === id)
  const said = (id: string) => String(of(id)?.value ?? '').trim()
  const source = of('found')
  const place = Number(source?.value ?? 0)
  const from = place === FOUND.length - 1 ? (source?.text ?? '') : place ? FOUND[place] : ''
  const about = mayNameProducts(record) ? of('products') : undefined
  const ofCase = caseProducts.where('simpleProcedureId', record.id)
  const products = (about?.productList ?? (about?.product ? [about.product] : []))
    .map((one) => (one.onsiteProductId ? ofCase.find(({ id }) => id === one.onsiteProductId) : one))
    .filter((one) => one !== undefined)
    .map(
      ({ name, spec, batch }) =>
        `${name}${[spec, batch]
          .filter(Boolean)
          .map((part) => `（${part}）`)
          .join('')}`,
    )
  const evidence = (of('evidence')?.valueList ?? []).filter((one) => one.checked === 'true')
  const sentences = [
    `${writtenTime(said('time') || record.createTime)}，${from && `根据${from}线索，`}${record.officeName}执法人员${said('place') && `在${said('place')}`}检查时发现，${party}${record.lawEhaviorName && `有${record.lawEhaviorName}的行为`}`,
    products.length && `涉案产品为${products.join('、')}`,
    said('present') && `检查时当事人${said('present')}`,
    said('detail').replace(/。$/, ''),
    evidence.length && `以上事实有${evidence.map((one) => one.label).join('、')}等证据为证`,
  ]
  return sentences
    .filter(Boolean)
    .map((sentence) => `${sentence}。`)
    .join('')
}

answer(onsitePunishApi.generate, ({ params, user }) => {
  const { caseInfo, record } = readSimpleCase(params.onsitePunishId, user)
  if (!partyName(record.simpleObjectVO)) refuse('请选择当事人', 'B0001')
  const answers = params.variableList ?? []
  const text = statementOf(record, answers)
  if (mayChange(caseInfo, user)) simpleCases.save({ id: record.id, generated: { text, answers } })
  return text
})

const FACTS = 'spot_fact'

answer(onsitePunishApi.page, ({ params, user }) => {
  const { lawEhaviorId, lawTypeCode } = params
  const fits = (kept: string, asked: string) => !kept || !asked || kept === asked
  const found = templates.filter(
    (one) =>
      one.officialDoc === FACTS &&
      // A head whose text was refused is no template yet.
      !!one.content &&
      mayUse(one, user) &&
      fits(one.lawEhaviorId, lawEhaviorId) &&
      fits(one.lawTypeCode, lawTypeCode),
  )
  return page(found.reverse(), params, ({ content = '', ...template }) => ({
    ...template,
    gpTemplateOnsiteIllegal: { illegalDesc: content },
  }))
})

answer(onsitePunishApi.saveOutTemp, ({ params, user }) => {
  const head = templates.find(
    (one) =>
      one.officialDoc === FACTS &&
      one.createById === user.id &&
      one.templateName === params.templateName &&
      !one.content,
  )
  return { id: (head ?? createTemplate({ ...params, officialDoc: FACTS, content: '' }, user)).id }
})
answer(onsitePunishApi.saveLawTemp, ({ params: { gpTemplateId, illegalDesc }, user }) => {
  const head = templates.get(gpTemplateId)
  if (head?.createById !== user.id) refuse('模板不存在')
  if (SENSITIVE.test(illegalDesc)) refuse('模板中存在敏感词汇', 'A0431')
  templates.save({ id: gpTemplateId, content: illegalDesc })
})

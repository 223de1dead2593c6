import { checklistApi, type OpinionTemplate } from '@/api/checklist'
import { partyName } from '@/rules/checkObject'
import { checkedSentence, findingsSentence } from '@/rules/inspectionSentences'
import { answer, forbid, page, refuse } from '../../server/answer'
import { collection } from '../../server/collection'
import type { Account } from '../accounts'
import { SENSITIVE } from '../case/templates'
import { actOf as caseActOf, partyFromObject, officersOfUnit } from '../case/party'
import { checkObjects, requireObject } from '../checkObject'
import { lawTypes } from '../lawType'
import { addToList, listingOfferFor } from '../redBlackList'
import { checklists, readCheck, readCheckToChange } from './inspections'
import { actOf, findingsOf, headingOf, itemsOf, productsOf, subjectItems, type StoredItem } from './records'

const headings = (items: StoredItem[]) => [...new Set(items.map(headingOf))].join('、')

answer(checklistApi.getCheckContentAndResult, ({ params: { checklistId }, user }) => {
  const { inspObject, hasCredit } = readCheck(checklistId, user)
  const products = productsOf(checklistId)
  const nameOf = (productId: string) => {
    const product = products.find((one) => one.id === productId)
    return product ? `${product.name || product.productVariety}：` : ''
  }
  // The party signs only what was looked at.
  const checked = (items: StoredItem[]) => items.filter((item) => item.isChecked === '1')
  const own = checked(subjectItems(checklistId))
  const ofProducts = products.flatMap(({ id }) => {
    const items = checked(itemsOf(checklistId, id))
    return items.length ? { id, items } : []
  })
  const all = [own, ...ofProducts.map(({ items }) => items)].flat()
  if (!all.length) refuse('尚未检查任何项目')
  const looked = ofProducts.map(({ id, items }) => nameOf(id) + headings(items))
  const found = findingsOf(checklistId).map((item) => nameOf(item.productId) + actOf(item).name)
  const types = new Set(all.map((item) => actOf(item).type))
  return {
    inspCategory: lawTypes
      .filter((type) => types.has(type.code))
      .map((type) => type.fullName)
      .join(),
    hasCredit,
    inspDesc: checkedSentence(inspObject ? partyName(inspObject) : '', headings(own), looked),
    inspResult: findingsSentence(found),
  }
})

/** The party of an inspection; another one is none of its business. */
function partyOf(checklistId: string, objectId: string, user: Account) {
  const check = readCheckToChange(checklistId, user)
  if (!objectId || check.objectId !== objectId) refuse('检查对象不存在')
  return requireObject(objectId, user)
}

answer(checklistApi.saveStar, ({ params, user }) => {
  const { checklistId, creditLevel, checkObjectsDirectoryId } = params
  partyOf(checklistId, checkObjectsDirectoryId, user)
  if (creditLevel < 0 || creditLevel > 5 || creditLevel % 0.5) refuse('请选择信用等级')
  checkObjects.save({ checkObjectsDirectoryId, creditLevel })
  checklists.save({ checklistId, hasCredit: true })
})

answer(checklistApi.rankList, ({ params, user }) =>
  listingOfferFor(partyOf(params.checklistId, params.checkObjectsDirectoryId, user), user),
)

answer(checklistApi.toRank, ({ params, user }) => addToList(params.objectId, params.type, user))

interface Opinion extends OpinionTemplate {
  createById: string
  unitId: string
}
const opinions = collection<Opinion>('inspectionOpinions', () => [])

const mayUse = (one: Opinion, user: Account) =>
  one.createById === user.id || (one.limitCtrl === 'company' && one.unitId === user.unitId)

answer(checklistApi.saveOpinionTemplate, ({ params, user }) => {
  const templateName = params.templateName.trim()
  const inspOpinion = params.inspOpinion.trim()
  if (!templateName) refuse('模板名称不能为空！')
  if (!inspOpinion) refuse('请填写检查意见')
  if (SENSITIVE.test(templateName + inspOpinion)) refuse('模板中存在敏感词汇', 'A0431')
  if (opinions.find((one) => one.templateName === templateName && mayUse(one, user)))
    refuse('模板名称重复', 'A0507')
  const limitCtrl = params.limitCtrl === 'company' ? 'company' : 'myself'
  opinions.save({ templateName, inspOpinion, limitCtrl, createById: user.id, unitId: user.unitId })
})

answer(checklistApi.getOpinionTemplateList, ({ params, user }) =>
  page(opinions.filter((one) => mayUse(one, user)).reverse(), params),
)

answer(checklistApi.delOpinionTemplate, ({ params, user }) => {
  const found = opinions.get(params.id) ?? refuse('模板不存在')
  if (found.createById !== user.id) forbid()
  opinions.remove(found.id)
})

answer(checklistApi.getIllegalLawEhaviorList, ({ params, user }) => {
  readCheck(params.checklistId, user)
  const acts = new Set(findingsOf(params.checklistId).map(actOf))
  return [...acts].map((act) => ({ ...caseActOf(act.id)!, lawTypeCode: act.type }))
})

answer(checklistApi.chooseLawEhaviorToGpOnsitePunish, ({ params, user }) => {
  const { checklistId, lawEhaviorId } = params
  const { inspObject, officers } = readCheck(checklistId, user)
  const found = findingsOf(checklistId).filter((item) => item.lawEhaviorId === lawEhaviorId)
  if (!found.length) refuse('此次检查未发现该违法行为')
  return {
    ...partyFromObject(inspObject ?? refuse('请先选择检查对象')),
    checklistId,
    lawEhaviorId,
    lawTypeCode: actOf(found[0]).type,
    personVOList: officersOfUnit(officers, user),
    productVOList: productsOf(checklistId)
      .filter((product) => found.some((item) => item.productId === product.id))
      .map(({ name, productVariety, productCode, brand, company, companyCode, spec, batch }) => ({
        name: name || productVariety,
        productCode,
        brand,
        company,
        companyCode,
        spec,
        batch,
      })),
  }
})

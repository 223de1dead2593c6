import { checklistApi, type OpinionTemplate } from '@/api/checklist'
import { partyName } from '@/rules/checkObject'
import { checkedSentence, findingsSentence } from '@/rules/inspectionSentences'
import { noProduct, productFields } from '@/rules/products'
import { SENSITIVE_TEXT, answer, forbid, page, refuse, REPEAT } from '../../server/answer'
import { collection } from '../../server/collection'
import type { Account } from '../accounts'
import { FORBIDDEN_WORDS } from '../case/templates'
import { caseActOf, partyFromObject, officersOfUnit } from '../case/party'
import { checkObjects, requireObject } from '../checkObject'
import { lawTypes } from '../lawType'
import { addToList, listingOfferFor } from '../redBlackList'
import { checklists, requireCheck, requireCheckToChange } from './inspections'
import { actOf, findingsOf, headingOf, itemsOf, productsOf, partyItems, type StoredItem } from './records'

/** A heading is a law type with a class of unlawful acts. */
const headingsText = (items: StoredItem[]) => [...new Set(items.map(headingOf))].join('、')

answer(checklistApi.getCheckContentAndResult, ({ params: { checklistId }, user }) => {
  const { inspObject, hasCredit } = requireCheck(checklistId, user)
  const products = productsOf(checklistId)
  /** The product's name with a colon, to stand before what is said of it; empty for the party itself. */
  const prefixOf = (productId: string) => {
    const product = products.find((one) => one.id === productId)
    return product ? `${product.name || product.productVariety}：` : ''
  }
  // Only checked items get into the text, because the party signs it.
  const onlyChecked = (items: StoredItem[]) => items.filter((item) => item.isChecked === '1')
  const checkedItemsOfParty = onlyChecked(partyItems(checklistId))
  const checkedProducts = products
    .map(({ id }) => ({ id, items: onlyChecked(itemsOf(checklistId, id)) }))
    .filter(({ items }) => items.length)
  const allItems = [...checkedItemsOfParty, ...checkedProducts.flatMap(({ items }) => items)]
  if (!allItems.length) refuse('尚未检查任何项目')
  const productTexts = checkedProducts.map(({ id, items }) => prefixOf(id) + headingsText(items))
  const findings = findingsOf(checklistId).map((item) => prefixOf(item.productId) + actOf(item).name)
  const lawTypeCodes = new Set(allItems.map((item) => actOf(item).type))
  return {
    inspCategory: lawTypes
      .filter((type) => lawTypeCodes.has(type.code))
      .map((type) => type.fullName)
      .join(),
    hasCredit,
    inspDesc: checkedSentence(
      inspObject ? partyName(inspObject) : '',
      headingsText(checkedItemsOfParty),
      productTexts,
    ),
    inspResult: findingsSentence(findings),
  }
})

/** The party of an inspection that the officer may change. Refuses any other object of the directory. */
function requireParty(checklistId: string, objectId: string, user: Account) {
  const check = requireCheckToChange(checklistId, user)
  if (!objectId || check.objectId !== objectId) refuse('检查对象不存在')
  return requireObject(objectId, user)
}

answer(checklistApi.saveStar, ({ params, user }) => {
  const { checklistId, creditLevel, checkObjectsDirectoryId } = params
  requireParty(checklistId, checkObjectsDirectoryId, user)
  // A rating consists of whole and half stars.
  if (creditLevel < 0 || creditLevel > 5 || creditLevel % 0.5) refuse('请选择信用等级')
  checkObjects.save({ checkObjectsDirectoryId, creditLevel })
  checklists.save({ checklistId, hasCredit: true })
})

/** Offers to put the party on the red or black list, if it now qualifies for one and doesn't stand there yet. */
answer(checklistApi.rankList, ({ params, user }) =>
  listingOfferFor(requireParty(params.checklistId, params.checkObjectsDirectoryId, user), user),
)

answer(checklistApi.toRank, ({ params, user }) => addToList(params.objectId, params.type, user))

interface Opinion extends OpinionTemplate {
  createById: string
  unitId: string
}
const opinions = collection<Opinion>('inspectionOpinions', () => [])

const mayUse = (opinion: Opinion, user: Account) =>
  opinion.createById === user.id || (opinion.limitCtrl === 'company' && opinion.unitId === user.unitId)

answer(checklistApi.saveOpinionTemplate, ({ params, user }) => {
  const templateName = params.templateName.trim()
  const inspOpinion = params.inspOpinion.trim()
  if (!templateName) refuse('模板名称不能为空！')
  if (!inspOpinion) refuse('请填写检查意见')
  if (FORBIDDEN_WORDS.test(templateName + inspOpinion)) refuse('模板中存在敏感词汇', SENSITIVE_TEXT)
  if (opinions.find((one) => one.templateName === templateName && mayUse(one, user)))
    refuse('模板名称重复', REPEAT)
  const limitCtrl = params.limitCtrl === 'company' ? 'company' : 'myself'
  opinions.save({ templateName, inspOpinion, limitCtrl, createById: user.id, unitId: user.unitId })
})

answer(checklistApi.getOpinionTemplateList, ({ params, user }) =>
  page(opinions.filter((one) => mayUse(one, user)).reverse(), params),
)

answer(checklistApi.delOpinionTemplate, ({ params, user }) => {
  const opinion = opinions.get(params.id) ?? refuse('模板不存在')
  if (opinion.createById !== user.id) forbid()
  opinions.remove(opinion.id)
})

answer(checklistApi.getIllegalLawEhaviorList, ({ params, user }) => {
  requireCheck(params.checklistId, user)
  const acts = new Set(findingsOf(params.checklistId).map(actOf))
  return [...acts].map((act) => ({ ...caseActOf(act.id)!, lawTypeCode: act.type }))
})

/** Answers what a fine on the spot for one of the findings takes over from the inspection. */
answer(checklistApi.chooseLawEhaviorToGpOnsitePunish, ({ params, user }) => {
  const { checklistId, lawEhaviorId } = params
  const { inspObject, officers } = requireCheck(checklistId, user)
  const findings = findingsOf(checklistId).filter((item) => item.lawEhaviorId === lawEhaviorId)
  if (!findings.length) refuse('此次检查未发现该违法行为')
  return {
    ...partyFromObject(inspObject ?? refuse('请先选择检查对象')),
    checklistId,
    lawEhaviorId,
    lawTypeCode: actOf(findings[0]).type,
    personVOList: officersOfUnit(officers, user),
    productVOList: productsOf(checklistId)
      .filter((product) => findings.some((item) => item.productId === product.id))
      .map((product) => ({
        ...productFields({ ...noProduct, ...product }),
        name: product.name || product.productVariety || '',
      })),
  }
})

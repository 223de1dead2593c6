import { checkProductsApi } from '@/api/inspection/products'
import { answer, refuse, REPEAT } from '../../server/answer'
import { caseActOf, officersOfUnit } from '../case/party'
import { lawTypes } from '../lawType'
import { requireCheck, requireCheckToChange } from './inspections'
import {
  actOf,
  addItem,
  findingsOf,
  itemsOf,
  products,
  productsOf,
  productTypes,
  removeProduct,
  itemsForProducts,
  type StoredItem,
} from './records'
import { isProductChecked } from './siteCheck'

answer(checkProductsApi.getProductCheckDirectory, ({ params: { checklistId }, user }) => {
  requireCheck(checklistId, user)
  return productsOf(checklistId).map(({ id, checklistId: _, finished: __, ...product }) => ({
    ...product,
    productId: id,
    // "1" also if the officer said that he is done with the product, though some of its items aren't checked.
    isChecked: isProductChecked(id, checklistId) ? '1' : '0',
    illegalCount: itemsOf(checklistId, id).filter((item) => item.isIllegal === '1').length,
  }))
})

answer(checkProductsApi.delProductCheckDirectoryItem, ({ params, user }) => {
  const product = products.get(params.productId) ?? refuse('产品不存在')
  requireCheckToChange(product.checklistId, user)
  removeProduct(product)
})

function typesOf(items: StoredItem[]) {
  const codes = new Set(items.map((item) => actOf(item).type))
  return lawTypes.filter((type) => codes.has(type.code))
}

/** The value of `productTypeSelectMethod` that asks for all types of products, not only for those to be checked. */
const ALL_TYPES = 2

answer(checkProductsApi.getProductCatList, ({ params, user }) => {
  requireCheck(params.checklistId, user)
  return params.productTypeSelectMethod === ALL_TYPES
    ? productTypes
    : typesOf(itemsForProducts(params.checklistId))
})

/** A product can't be added twice. It is another product if it differs in one of these fields, such as the batch. */
const identifyingFields = [
  'name',
  'productCode',
  'productVariety',
  'cargoOwner',
  'company',
  'spec',
  'batch',
] as const

answer(checkProductsApi.saveProductInfo, ({ params, user }) => {
  const { checklistId, lawTypeCode } = params
  requireCheckToChange(checklistId, user)
  if (!productTypes.some((type) => type.code === lawTypeCode)) refuse('请选择产品类型')
  if (!params.name?.trim() && !params.productVariety?.trim()) refuse('请输入产品名称')
  const isAddedAlready = productsOf(checklistId).some((product) =>
    identifyingFields.every((field) => (product[field] ?? '') === (params[field] ?? '')),
  )
  if (isAddedAlready) refuse('您已添加过此产品', REPEAT)
  const { id } = products.save({ ...params, finished: false })
  // The product gets its own copy of each item that all products of its law type are checked for.
  const itemsOfType = itemsForProducts(checklistId).filter((item) => actOf(item).type === lawTypeCode)
  for (const { lawEhaviorId } of itemsOfType) addItem(checklistId, lawEhaviorId, id)
  return id
})

/** Answers the law types in which the inspection found something. The officer chooses one to begin a case. */
answer(checkProductsApi.getEvidenseCat, ({ params, user }) => {
  requireCheck(params.checklistId, user)
  return typesOf(findingsOf(params.checklistId))
})

/** Answers what a new investigation takes over from the inspection: what was found under one law type. */
answer(checkProductsApi.getEvidenceBill, ({ params: { checklistId, lawType }, user }) => {
  const check = requireCheck(checklistId, user)
  const findings = findingsOf(checklistId).filter((item) => actOf(item).type === lawType.code)
  const actIds = new Set(findings.map((item) => item.lawEhaviorId))
  return {
    checklistId,
    inspObject: check.inspObject,
    lawEhaviorRespList: [...actIds].map((id) => caseActOf(id)!),
    inspChecklistPersonList: officersOfUnit(check.officers, user),
    inspProductList: productsOf(checklistId).filter((product) =>
      findings.some((item) => item.productId === product.id),
    ),
  }
})

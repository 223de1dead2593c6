import { checkProductsApi } from '@/api/inspection/products'
import { answer, refuse } from '../../server/answer'
import { actOf as caseActOf, officersOfUnit } from '../case/party'
import { lawTypes } from '../lawType'
import { readCheck, readCheckToChange } from './inspections'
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
  readCheck(checklistId, user)
  return productsOf(checklistId).map(({ id, checklistId: _, finished: __, ...product }) => ({
    ...product,
    productId: id,
    isChecked: isProductChecked(id, checklistId) ? '1' : '0',
    illegalCount: itemsOf(checklistId, id).filter((item) => item.isIllegal === '1').length,
  }))
})

answer(checkProductsApi.delProductCheckDirectoryItem, ({ params, user }) => {
  const product = products.get(params.productId) ?? refuse('产品不存在')
  readCheckToChange(product.checklistId, user)
  removeProduct(product)
})

const typesOf = (found: StoredItem[]) => {
  const codes = new Set(found.map((item) => actOf(item).type))
  return lawTypes.filter((type) => codes.has(type.code))
}

const ALL = 2

answer(checkProductsApi.getProductCatList, ({ params, user }) => {
  readCheck(params.checklistId, user)
  return params.productTypeSelectMethod === ALL ? productTypes : typesOf(itemsForProducts(params.checklistId))
})

/** Two packages of one product differ in their batch. */
const told = ['name', 'productCode', 'productVariety', 'cargoOwner', 'company', 'spec', 'batch'] as const

answer(checkProductsApi.saveProductInfo, ({ params, user }) => {
  const { checklistId, lawTypeCode } = params
  readCheckToChange(checklistId, user)
  if (!productTypes.some((type) => type.code === lawTypeCode)) refuse('请选择产品类型')
  if (!params.name?.trim() && !params.productVariety?.trim()) refuse('请输入产品名称')
  const same = productsOf(checklistId).some((one) =>
    told.every((field) => (one[field] ?? '') === (params[field] ?? '')),
  )
  if (same) refuse('您已添加过此产品', 'A0507')
  const { id } = products.save({ ...params, finished: false })
  for (const { lawEhaviorId } of itemsForProducts(checklistId).filter(
    (item) => actOf(item).type === lawTypeCode,
  ))
    addItem(checklistId, lawEhaviorId, id)
  return id
})

answer(checkProductsApi.getEvidenseCat, ({ params, user }) => {
  readCheck(params.checklistId, user)
  return typesOf(findingsOf(params.checklistId))
})

answer(checkProductsApi.getEvidenceBill, ({ params: { checklistId, lawType }, user }) => {
  const check = readCheck(checklistId, user)
  const found = findingsOf(checklistId).filter((item) => actOf(item).type === lawType.code)
  return {
    checklistId,
    inspObject: check.inspObject,
    lawEhaviorRespList: [...new Set(found.map((item) => item.lawEhaviorId))].map((id) => caseActOf(id)!),
    inspChecklistPersonList: officersOfUnit(check.officers, user),
    inspProductList: productsOf(checklistId).filter((one) => found.some((item) => item.productId === one.id)),
  }
})

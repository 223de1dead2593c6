import { shopRecipeApi, type RecipeType } from '@/api/shops'
import { crops, recipes, type Recipe } from '../../sample/shops'
import { answer, page, refuse } from '../../server/answer'
import { goodsOfShop, matchesSearch, requireShop } from './shops'

const typeNames: Record<RecipeType, string> = { '0': '常规处方', '1': '专家处方', '2': '门店处方' }

answer(shopRecipeApi.selectCropCategoryTree, ({ params }) => {
  const under = (parentId: string) =>
    crops
      .filter((one) => one.parentId === parentId)
      .map(({ id, name }) => ({ categoryId: id, categoryName: name }))
  return under(params.parentId).map((one) => ({ ...one, childrenNode: under(one.categoryId) }))
})

const crop = ({ cropId }: Recipe) => crops.find((one) => one.id === cropId)!
const cropGroup = (recipe: Recipe) => crops.find((one) => one.id === crop(recipe).parentId)?.name

/** The shop's own, and of those for everybody what it can sell. */
function servedBy(shopId: string) {
  const sold = new Set(goodsOfShop(shopId).map((one) => one.pdno))
  return recipes.filter((one) =>
    one.shopId ? one.shopId === shopId : one.products.every((product) => sold.has(product.pdno)),
  )
}

answer(shopRecipeApi.selectRecipePageForApp, ({ params, user }) => {
  const { cropCategoryId, searchText, type } = params
  const found = servedBy(requireShop(params.tenantId, user).id).filter(
    (one) =>
      (!type || one.type === type) &&
      (!cropCategoryId || one.cropId === cropCategoryId) &&
      matchesSearch(searchText, one.name, one.target, ...one.products.map((product) => product.name)),
  )
  return page(found, params, (one) => ({
    recipeId: one.id,
    type: one.type,
    name: one.name,
    recipeCategoryName: cropGroup(one) ?? crop(one).name,
    cropName: crop(one).name,
    preventionName: one.target,
    recipeGoods: one.products.map((product) => `${product.name} ${product.use!.dosage}`),
  }))
})

answer(shopRecipeApi.recipeDetail, ({ params, user }) => {
  const found =
    recipes.find((one) => one.id === params.recipeId && one.type === params.type) ?? refuse('处方不存在')
  if (found.shopId) requireShop(found.shopId, user)
  return {
    name: found.name,
    typeName: typeNames[found.type],
    cropCategoryName: crop(found).name,
    preventionName: found.target,
    happenLevelDesc: found.level,
    recipeGoodsList: found.products.map((product) => {
      const [, dosage = '', smallUnitName = ''] = product.use!.dosage.match(/^([\d-]+)(.*)\/亩$/) ?? []
      return {
        goodsName: product.name,
        packagebigUnit: '',
        packageSmallUnit: product.packageUnit,
        useTime: '发生初期',
        usageName: product.use!.method,
        dosage,
        smallUnitName,
      }
    }),
    matters: found.matters,
    remark: found.remark,
  }
})

import { shopRecipeApi, type RecipeType } from '@/api/shops'
import { crops, recipes, type Recipe } from '../../sample/shops'
import { answer, page, refuse } from '../../server/answer'
import { goodsOfShop, matchesSearch, requireShop } from './shops'

const typeNames: Record<RecipeType, string> = { '0': '常规处方', '1': '专家处方', '2': '门店处方' }

answer(shopRecipeApi.selectCropCategoryTree, ({ params }) => {
  const cropsIn = (parentId: string) =>
    crops
      .filter((one) => one.parentId === parentId)
      .map(({ id, name }) => ({ categoryId: id, categoryName: name }))
  return cropsIn(params.parentId).map((one) => ({ ...one, childrenNode: cropsIn(one.categoryId) }))
})

const cropOf = ({ cropId }: Recipe) => crops.find((one) => one.id === cropId)!
const cropGroupName = (recipe: Recipe) => crops.find((one) => one.id === cropOf(recipe).parentId)?.name

/** Recipes hold only products with a `use`, which says how much of them is needed. */
const dosageOf = (product: Recipe['products'][number]) => product.use!.dosage

/** The shop's own recipes, and those general ones for which it sells all products. */
function recipesOf(shopId: string) {
  const soldNumbers = new Set(goodsOfShop(shopId).map((one) => one.pdno))
  return recipes.filter((one) => {
    if (one.shopId) return one.shopId === shopId
    return one.products.every((product) => soldNumbers.has(product.pdno))
  })
}

answer(shopRecipeApi.selectRecipePageForApp, ({ params, user }) => {
  const { cropCategoryId, searchText, type } = params
  const shop = requireShop(params.tenantId, user)
  const matches = recipesOf(shop.id).filter(
    (one) =>
      (!type || one.type === type) &&
      (!cropCategoryId || one.cropId === cropCategoryId) &&
      matchesSearch(searchText, one.name, one.target, ...one.products.map((product) => product.name)),
  )
  return page(matches, params, (one) => ({
    recipeId: one.id,
    type: one.type,
    name: one.name,
    recipeCategoryName: cropGroupName(one) ?? cropOf(one).name,
    cropName: cropOf(one).name,
    preventionName: one.target,
    recipeGoods: one.products.map((product) => `${product.name} ${dosageOf(product)}`),
  }))
})

answer(shopRecipeApi.recipeDetail, ({ params, user }) => {
  const recipe =
    recipes.find((one) => one.id === params.recipeId && one.type === params.type) ?? refuse('处方不存在')
  if (recipe.shopId) requireShop(recipe.shopId, user)
  return {
    name: recipe.name,
    typeName: typeNames[recipe.type],
    cropCategoryName: cropOf(recipe).name,
    preventionName: recipe.target,
    happenLevelDesc: recipe.level,
    recipeGoodsList: recipe.products.map((product) => {
      // An amount, its unit, and "/亩" for the area.
      const [, dosage = '', smallUnitName = ''] = dosageOf(product).match(/^([\d-]+)(.*)\/亩$/) ?? []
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
    matters: recipe.matters,
    remark: recipe.remark,
  }
})

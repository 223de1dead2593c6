import { checkItemsApi } from '@/api/inspection/items'
import { actClasses, acts, type SampleAct } from '../../sample/laws'
import { answer } from '../../server/answer'
import { grouped } from '../../server/grouped'
import { lawTypes } from '../lawType'
import { requireCheck, requireCheckToChange } from './inspections'
import { addItem, chosenItems, isForProducts, items, products, productsOf } from './records'

/** Each law type has the same classes, so the law type is part of the id. */
const classIdOf = (act: SampleAct) => act.type + act.classifyId

const productIdsOfType = (checklistId: string, lawTypeCode: string) =>
  productsOf(checklistId)
    .filter((product) => product.lawTypeCode === lawTypeCode)
    .map((product) => product.id)

/**
 * An `inspType` of "2" asks for the acts that are checked in products, any other value for those that are checked at
 * the party. Without a value all acts match.
 */
const matchesInspType = (act: SampleAct, inspType: string | undefined) =>
  !inspType || isForProducts(act) === (inspType === '2')

const chosenActIds = (checklistId: string) =>
  new Set(chosenItems(checklistId).map((item) => item.lawEhaviorId))

/**
 * Brings the inspection in line with the officer's choice: of the acts in `list`, the chosen ones are added, and the
 * others taken out. An act that is checked in products is also added to each product of its law type, or taken out
 * there.
 */
function chooseActs(checklistId: string, list: SampleAct[], isChosen: (act: SampleAct) => boolean) {
  const storedItems = items.where('checklistId', checklistId)
  const chosenBefore = chosenActIds(checklistId)
  for (const act of list) {
    if (chosenBefore.has(act.id) === isChosen(act)) continue
    // The empty id stands for the item that belongs to no single product.
    const productIds = isForProducts(act) ? ['', ...productIdsOfType(checklistId, act.type)] : ['']
    for (const productId of productIds) {
      const item = storedItems.find((one) => one.lawEhaviorId === act.id && one.productId === productId)
      // An item that was taken out earlier comes back with its answer and photos.
      if (item) items.save({ id: item.id, dropped: !isChosen(act) })
      else if (isChosen(act)) addItem(checklistId, act.id, productId)
      // The officer may have said that he is done with the product, but that was before it had this item.
      if (productId && isChosen(act)) products.save({ id: productId, finished: false })
    }
  }
}

answer(checkItemsApi.getCheckProjectList, ({ params, user }) => {
  const { checklistId, lawTypeCode, inspType } = params
  requireCheck(checklistId, user)
  const chosen = chosenActIds(checklistId)
  return lawTypes.flatMap((type) => {
    const actsOfType = acts.filter((act) => act.type === type.code && matchesInspType(act, inspType))
    if (!actsOfType.length || (lawTypeCode && lawTypeCode !== type.code)) return []
    const classes = grouped(actsOfType, classIdOf).map(([lawEhaviorClassifyId, actsOfClass]) => {
      const chooseNumber = actsOfClass.filter((act) => chosen.has(act.id)).length
      return {
        lawEhaviorClassifyId,
        classifyName: actClasses[actsOfClass[0].classifyId],
        // 2: all acts of the class are chosen, 1: some, 0: none.
        isChoose: chooseNumber === actsOfClass.length ? 2 : Math.min(chooseNumber, 1),
        chooseNumber,
        lawEhaviorVOList: actsOfClass.map((act) => ({ lawEhaviorId: act.id })),
      }
    })
    return {
      lawTypeId: type.lawTypeId,
      code: type.code,
      fullName: type.fullName,
      chooseNumber: classes.reduce((sum, one) => sum + one.chooseNumber, 0),
      lawEhaviorClassifyVOList: classes,
    }
  })
})

const actsInClass = (classId: string, inspType?: string) =>
  acts.filter((act) => classIdOf(act) === classId && matchesInspType(act, inspType))

answer(checkItemsApi.getCheckProjectContent, ({ params, user }) => {
  requireCheck(params.checklistId, user)
  const chosen = chosenActIds(params.checklistId)
  return actsInClass(params.classifyId, params.inspType)
    .filter((act) => act.name.includes(params.lawEhaviorName.trim()))
    .map((act) => ({
      lawEhaviorId: act.id,
      lawEhaviorName: act.name,
      isChoose: chosen.has(act.id) ? 1 : 0,
    }))
})

answer(checkItemsApi.saveCurrentCheckProject, ({ params, user }) => {
  requireCheckToChange(params.checklistId, user)
  for (const { lawEhaviorClassifyId, isChoose } of params.classifyVOList) {
    // 1 stands for a class of which some acts are chosen: it stays as it is.
    if (isChoose === 1) continue
    const actsOfClass = actsInClass(lawEhaviorClassifyId, params.inspType)
    chooseActs(params.checklistId, actsOfClass, () => isChoose === 2)
  }
})

answer(checkItemsApi.saveCheckProjectItem, ({ params, user }) => {
  requireCheckToChange(params.checklistId, user)
  const chosenRows = params.lawEhaviorVOList.filter((one) => one.isChoose === 1)
  const chosenIds = new Set(chosenRows.map((one) => one.lawEhaviorId))
  const actsOfClass = actsInClass(params.classifyId, params.inspType)
  chooseActs(params.checklistId, actsOfClass, (act) => chosenIds.has(act.id))
})

/** The acts that were chosen before stay. */
export function addActs(checklistId: string, actIds: string[]) {
  const added = acts.filter((act) => actIds.includes(act.id))
  chooseActs(checklistId, added, () => true)
}

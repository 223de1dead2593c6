import { checkItemsApi } from '@/api/inspection/items'
import { actClasses, acts, type SampleAct } from '../../sample/laws'
import { answer } from '../../server/answer'
import { grouped } from '../../server/grouped'
import { lawTypes } from '../lawType'
import { readCheck, readCheckToChange } from './inspections'
import { addItem, isForProducts, items, itemsOf, productsOf } from './records'

/** Classes are known by one number over all law types. */
const classIdOf = (act: SampleAct) => act.type + act.classifyId

const ofFamily = (checklistId: string, code: string) =>
  productsOf(checklistId).flatMap((product) => (product.lawTypeCode === code ? product.id : []))

const fits = (act: SampleAct, inspType: string | undefined) =>
  !inspType || isForProducts(act) === (inspType === '2')

/** Takes behaviours up or drops them, for the party or for every product of their family. */
function choose(checklistId: string, among: SampleAct[], isChosen: (act: SampleAct) => boolean) {
  const known = items.where('checklistId', checklistId)
  const chosen = new Set(itemsOf(checklistId).map((item) => item.lawEhaviorId))
  for (const act of among) {
    if (chosen.has(act.id) === isChosen(act)) continue
    const owners = ['', ...(isForProducts(act) ? ofFamily(checklistId, act.type) : [])]
    for (const productId of owners) {
      const item = known.find((one) => one.lawEhaviorId === act.id && one.productId === productId)
      if (item) items.save({ id: item.id, dropped: !isChosen(act) })
      else if (isChosen(act)) addItem(checklistId, act.id, productId)
    }
  }
}

answer(checkItemsApi.getCheckProjectList, ({ params, user }) => {
  const { checklistId, lawTypeCode, inspType } = params
  readCheck(checklistId, user)
  const chosen = new Set(itemsOf(checklistId).map((item) => item.lawEhaviorId))
  return lawTypes.flatMap((type) => {
    const inType = acts.filter((act) => act.type === type.code && fits(act, inspType))
    if (!inType.length || (lawTypeCode && lawTypeCode !== type.code)) return []
    const classes = grouped(inType, classIdOf).map(([lawEhaviorClassifyId, inClass]) => {
      const chooseNumber = inClass.filter((act) => chosen.has(act.id)).length
      return {
        lawEhaviorClassifyId,
        classifyName: actClasses[inClass[0].classifyId],
        isChoose: chooseNumber === inClass.length ? 2 : Math.min(chooseNumber, 1),
        chooseNumber,
        lawEhaviorVOList: inClass.map((act) => ({ lawEhaviorId: act.id })),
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

const inClass = (classId: string, inspType?: string) =>
  acts.filter((act) => classIdOf(act) === classId && fits(act, inspType))

answer(checkItemsApi.getCheckProjectContent, ({ params, user }) => {
  readCheck(params.checklistId, user)
  const chosen = new Set(itemsOf(params.checklistId).map((item) => item.lawEhaviorId))
  return inClass(params.classifyId, params.inspType)
    .filter((act) => act.name.includes(params.lawEhaviorName.trim()))
    .map((act) => ({
      lawEhaviorId: act.id,
      lawEhaviorName: act.name,
      isChoose: chosen.has(act.id) ? 1 : 0,
    }))
})

answer(checkItemsApi.saveCurrentCheckProject, ({ params, user }) => {
  readCheckToChange(params.checklistId, user)
  for (const { lawEhaviorClassifyId, isChoose } of params.classifyVOList)
    if (isChoose !== 1)
      choose(params.checklistId, inClass(lawEhaviorClassifyId, params.inspType), () => isChoose === 2)
})

answer(checkItemsApi.saveCheckProjectItem, ({ params, user }) => {
  readCheckToChange(params.checklistId, user)
  const wanted = new Set(
    params.lawEhaviorVOList.flatMap((one) => (one.isChoose === 1 ? one.lawEhaviorId : [])),
  )
  choose(params.checklistId, inClass(params.classifyId, params.inspType), (act) => wanted.has(act.id))
})

/** A template adds what it has; what was chosen before stays. */
export function addActs(checklistId: string, ids: string[]) {
  const more = acts.filter((act) => ids.includes(act.id))
  choose(checklistId, more, () => true)
}

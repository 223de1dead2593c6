import type { InspPhoto, ItemAnswer } from '@/api/inspection/siteCheck'
import type { NewInspProduct } from '@/api/inspection/products'
import { actClasses, acts, type SampleAct } from '../../sample/laws'
import { pick, times } from '../../sample/tools'
import { collection, type Collection } from '../../server/collection'
import { removeStoredFile, storedPath } from '../../server/files'
import { lawTypes } from '../lawType'

/** What an inspection looks for, in which products, and what it found: kept here, answered beside it. */

export interface StoredItem extends ItemAnswer {
  id: string
  checklistId: string
  /** Empty for the party itself, and for what is looked for in every product of its family. */
  productId: string
  lawEhaviorId: string
  /** Not chosen any more. Answer and photos stay, in case that was a slip. */
  dropped: boolean
}

let touched: (checklistId?: string) => void

/** For whoever keeps the signatures of an inspection's record. */
export const onInspectionChanged = (takeThemOff: typeof touched) => void (touched = takeThemOff)

/** All that belongs to inspections, and goes with them. */
const belongings: { removeOf(checklistId: string): void }[] = []

/** Whichever operation writes it: what is new takes those signatures off, except in fields that no record prints. */
export function partOfInspection<T extends { checklistId: string }>(
  kept: Collection<T>,
  ...unprinted: (keyof T)[]
): Collection<T> {
  belongings.push({
    removeOf: (id) => void kept.remove(kept.where('checklistId', id).map((one) => String(one[kept.idField]))),
  })
  return {
    ...kept,
    save(change) {
      const known = kept.get(change[kept.idField] as string | undefined)
      const isNew = (field: keyof T) =>
        change[field] !== undefined &&
        !unprinted.includes(field) &&
        JSON.stringify(change[field]) !== JSON.stringify(known?.[field])
      if ((Object.keys(change) as (keyof T)[]).some(isNew)) touched((known ?? change).checklistId)
      return kept.save(change)
    },
    remove(ids) {
      const gone = String(ids).split(',').map(kept.get)
      const count = kept.remove(ids)
      gone.forEach((one) => touched(one?.checklistId))
      return count
    },
  }
}

interface StoredProduct extends NewInspProduct {
  id: string
  /** The officer said that he is done with it. */
  finished: boolean
}
export const products = partOfInspection(
  collection<StoredProduct>('inspectionProducts', () => []),
  'finished',
)

interface StoredPhoto extends InspPhoto {
  id: string
  itemId: string
}
export const photos = partOfInspection(collection<StoredPhoto>('inspectionPhotos', () => []))

/** Families that come as goods with a label. */
const WITH_PRODUCTS = ['1', '2', '3', '4', '5', '6']
export const productTypes = lawTypes.filter((type) => WITH_PRODUCTS.includes(type.code))
/** Labels and quality are seen on the product, everything else on its owner. */
const ON_PRODUCTS = ['2', '4']

export const isForProducts = (act: SampleAct) =>
  WITH_PRODUCTS.includes(act.type) && ON_PRODUCTS.includes(act.classifyId)

const subjectActs = acts.filter((act) => !isForProducts(act))
/** What the sample inspections looked for, by their place, and whether they found it. */
export const sampleActsOf = (i: number) => times(3, (n) => pick(subjectActs, i * 2 + n))
export const isSampleViolation = (i: number, n: number) => i > 0 && i % 7 === 0 && n === 0

export const items = partOfInspection(
  collection<StoredItem>('inspectionItems', () =>
    times(91, (i) =>
      sampleActsOf(i).map((act, n) => ({
        id: String(i * 3 + n + 1),
        checklistId: String(i + 1),
        productId: '',
        lawEhaviorId: act.id,
        isChecked: '1' as const,
        isIllegal: isSampleViolation(i, n) ? ('1' as const) : ('0' as const),
        dropped: false,
      })),
    ).flat(),
  ),
)

const order = new Map(acts.map((act, i) => [act.id, i]))
export const actOf = ({ lawEhaviorId }: { lawEhaviorId: string }) => acts[order.get(lawEhaviorId)!]

/** In the order of the catalogue; without a product those of the party and those wanted of every product. */
export const itemsOf = (checklistId: string, productId = '') =>
  items
    .where('checklistId', checklistId)
    .filter((item) => item.productId === productId && !item.dropped)
    .sort((a, b) => order.get(a.lawEhaviorId)! - order.get(b.lawEhaviorId)!)

export const subjectItems = (checklistId: string) =>
  itemsOf(checklistId).filter((item) => !isForProducts(actOf(item)))
export const itemsForProducts = (checklistId: string) =>
  itemsOf(checklistId).filter((item) => isForProducts(actOf(item)))

export const productsOf = (checklistId: string) => products.where('checklistId', checklistId)
export const photosOf = (itemId: string) => photos.where('itemId', itemId)

/** What an item stands under: its field of law and its class. */
export function headingOf(item: StoredItem) {
  const { type, classifyId } = actOf(item)
  return `${lawTypes.find((one) => one.code === type)!.fullName}-${actClasses[classifyId]}`
}

export const addItem = (checklistId: string, lawEhaviorId: string, productId: string) =>
  items.save({ checklistId, lawEhaviorId, productId, isChecked: '0', isIllegal: '0', dropped: false })

export function removePhoto(photo: StoredPhoto) {
  removeStoredFile(storedPath(photo.photoImage))
  photos.remove(photo.id)
}

export function removeItem({ id }: StoredItem) {
  photosOf(id).forEach(removePhoto)
  items.remove(id)
}

export function removeProduct({ id, checklistId }: StoredProduct) {
  items
    .where('checklistId', checklistId)
    .filter((item) => item.productId === id)
    .forEach(removeItem)
  products.remove(id)
}

/** With an inspection goes what it found. */
export function removeRecords(checklistId: string) {
  items.where('checklistId', checklistId).forEach(removeItem)
  belongings.forEach((one) => one.removeOf(checklistId))
}

/** Everything illegal that was found, the party's first. */
export const findingsOf = (checklistId: string) =>
  [subjectItems(checklistId), ...productsOf(checklistId).map(({ id }) => itemsOf(checklistId, id))]
    .flat()
    .filter((item) => item.isIllegal === '1')

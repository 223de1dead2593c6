import type { InspPhoto, ItemAnswer } from '@/api/inspection/siteCheck'
import type { NewInspProduct } from '@/api/inspection/products'
import { actClasses, acts, type SampleAct } from '../../sample/laws'
import { pick, times } from '../../sample/tools'
import { collection, type Collection } from '../../server/collection'
import { removeStoredFile, storedPath } from '../../server/files'
import { lawTypes } from '../lawType'

/*
 * What an inspection checks, in which products, and what it found. These records are kept beside the inspection, in
 * collections of their own.
 */

/** Something that an inspection checks: one unlawful act, at the party itself or in one product. */
export interface StoredItem extends ItemAnswer {
  id: string
  checklistId: string
  /**
   * Empty if the party itself is checked. Also empty for an act that every product of its law type is checked for: each
   * product gets a copy of that item, with its own id here.
   */
  productId: string
  /** The id of the unlawful act. */
  lawEhaviorId: string
  /**
   * Whether an officer has taken the item out again in the list of what to check. Its answer and photos are kept, in
   * case that was a slip. An item that he deletes on site is removed with them.
   */
  dropped: boolean
}

let handleInspectionChange: (checklistId?: string) => void

/** Sets what happens when an inspection changes: `inspections.ts` removes the signatures of its record. */
export function onInspectionChanged(handler: typeof handleInspectionChange) {
  handleInspectionChange = handler
}

/** One function for each collection within `partOfInspection`: it removes the rows of an inspection. */
const removers: ((checklistId: string) => void)[] = []

/**
 * Makes a collection part of inspections: its rows are deleted with their inspection, and each change of a row removes
 * the signatures from the inspection's printed record, or is refused if the officer hasn't agreed to that. Changes of
 * the `exempt` fields don't: the record doesn't print them, or they are the signing itself.
 */
export function partOfInspection<T extends { checklistId: string }>(
  records: Collection<T>,
  ...exempt: (keyof T)[]
): Collection<T> {
  const { idField } = records
  removers.push((checklistId) => {
    const rows = records.where('checklistId', checklistId)
    records.remove(rows.map((row) => String(row[idField])))
  })
  return {
    ...records,
    save(change) {
      const stored = records.get(change[idField] as string | undefined)
      const endsSignatures = (field: keyof T) =>
        change[field] !== undefined &&
        !exempt.includes(field) &&
        JSON.stringify(change[field]) !== JSON.stringify(stored?.[field])
      const fields = Object.keys(change) as (keyof T)[]
      if (fields.some(endsSignatures)) handleInspectionChange((stored ?? change).checklistId)
      return records.save(change)
    },
    remove(ids) {
      // `ids` is one id, a list of ids, or a text with "," between them. `String` turns all three into such a text. The
      // rows are read before they are removed, because they name their inspection.
      const rows = String(ids).split(',').map(records.get)
      const count = records.remove(ids)
      rows.forEach((row) => handleInspectionChange(row?.checklistId))
      return count
    },
  }
}

interface StoredProduct extends NewInspProduct {
  id: string
  /** Whether the officer said that he is done with the product. */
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

/** The codes of the law types whose goods are checked product by product, such as seeds and pesticides. */
const WITH_PRODUCTS = ['1', '2', '3', '4', '5', '6']
export const productTypes = lawTypes.filter((type) => WITH_PRODUCTS.includes(type.code))
/** The classes of acts that are checked on a product: labels and quality. All others are checked at the party. */
const ON_PRODUCTS = ['2', '4']

/** Whether an unlawful act is checked in products, not at the party itself. */
export const isForProducts = (act: SampleAct) =>
  WITH_PRODUCTS.includes(act.type) && ON_PRODUCTS.includes(act.classifyId)

const partyActs = acts.filter((act) => !isForProducts(act))
/** How many inspections the first unit has among the samples. */
export const SAMPLE_INSPECTIONS = 91
const ACTS_OF_SAMPLE = 3
/** The acts that a sample inspection checked. `i` counts the inspections, and `n` below counts their acts. */
export const sampleActsOf = (i: number) => times(ACTS_OF_SAMPLE, (n) => pick(partyActs, i * 2 + n))
/** Every seventh sample inspection, but not the first one, found that its first act was violated. */
export const isSampleViolation = (i: number, n: number) => i > 0 && i % 7 === 0 && n === 0

export const items = partOfInspection(
  collection<StoredItem>('inspectionItems', () =>
    times(SAMPLE_INSPECTIONS, (i) =>
      sampleActsOf(i).map((act, n) => ({
        id: String(i * ACTS_OF_SAMPLE + n + 1),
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

const catalogueIndexes = new Map(acts.map((act, index) => [act.id, index]))
export const actOf = ({ lawEhaviorId }: { lawEhaviorId: string }) => acts[catalogueIndexes.get(lawEhaviorId)!]

/**
 * The items of one product, in the order of the catalogue. With an empty `productId`: those that officers chose for the
 * party and for all products.
 */
export const itemsOf = (checklistId: string, productId: string) =>
  items
    .where('checklistId', checklistId)
    .filter((item) => item.productId === productId && !item.dropped)
    .sort((a, b) => catalogueIndexes.get(a.lawEhaviorId)! - catalogueIndexes.get(b.lawEhaviorId)!)

/** The items that officers chose, for the party and for all products, without the copies that each product gets. */
export const chosenItems = (checklistId: string) => itemsOf(checklistId, '')

export const partyItems = (checklistId: string) =>
  chosenItems(checklistId).filter((item) => !isForProducts(actOf(item)))
/** The items that every product of their law type is checked for. Each product gets a copy, which can be deleted. */
export const itemsForProducts = (checklistId: string) =>
  chosenItems(checklistId).filter((item) => isForProducts(actOf(item)))

export const productsOf = (checklistId: string) => products.where('checklistId', checklistId)
export const photosOf = (itemId: string) => photos.where('itemId', itemId)

/** The heading above an item in lists: its law type and the class of its act. */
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

/** Removes all that belongs to an inspection, once the inspection itself is removed. */
export function removePartsOfInspection(checklistId: string) {
  // Item by item first, because that removes the files of the photos too.
  items.where('checklistId', checklistId).forEach(removeItem)
  removers.forEach((removeOf) => removeOf(checklistId))
}

/** The items in which something illegal was found, those of the party first. */
export function findingsOf(checklistId: string) {
  const itemsOfProducts = productsOf(checklistId).flatMap(({ id }) => itemsOf(checklistId, id))
  return [...partyItems(checklistId), ...itemsOfProducts].filter((item) => item.isIllegal === '1')
}

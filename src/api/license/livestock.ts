import { expiringLookupApi, lookupApi } from './hub'

const ANIMAL = '/app/pdt/animal/'

/** The licence of a unit that breeds livestock or poultry. */
export interface AnimalLicense {
  pdtAnimalLicensesId: string
  licNumber: string
  entName: string
  /** What the unit may produce and sell. */
  rangee: string
  /** The kind of animal, such as 猪. */
  breed: string
  /** The generation of the breeding animals, such as 祖代. */
  generation: string
  sendOffice: string
  /** The whole time for which the licence holds, from its first day to its last. */
  expiredAt: string
  remark: string
  /** 1 once the licence has expired. */
  isExpire: number
}

export const animalLicensesApi = expiringLookupApi<AnimalLicense>(ANIMAL + 'pdtAnimalLicenses')

export interface BreedingBull {
  pdtAnimalBullsId: string
  bullNum: string
  entName: string
  breed: string
  source: string
  /** The grade of its conformation. */
  leve: string
  /** The result of the frozen-semen test. */
  chec: string
  remark: string
}

export const animalBullsApi = lookupApi<BreedingBull>(ANIMAL + 'pdtAnimalBulls')

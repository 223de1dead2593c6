import { endingApi, lookupApi } from './hub'

const ANIMAL = '/app/pdt/animal/'

/** The licence of a unit that breeds livestock or poultry. */
export interface AnimalLicense {
  pdtAnimalLicensesId: string
  licNumber: string
  entName: string
  rangee: string
  breed: string
  generation: string
  sendOffice: string
  expiredAt: string
  remark: string
  isExpire: number
}

export const animalLicensesApi = endingApi<AnimalLicense>(ANIMAL + 'pdtAnimalLicenses')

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

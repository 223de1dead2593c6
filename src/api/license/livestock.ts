import { detailApi, registryApi, totalsApi } from './hub'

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

const LICENSES = ANIMAL + 'pdtAnimalLicenses'
export const animalLicensesApi = {
  ...registryApi<AnimalLicense>(LICENSES),
  ...totalsApi(LICENSES),
  ...detailApi<AnimalLicense>(LICENSES),
}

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

const BULLS = ANIMAL + 'pdtAnimalBulls'
export const animalBullsApi = { ...registryApi<BreedingBull>(BULLS), ...detailApi<BreedingBull>(BULLS) }

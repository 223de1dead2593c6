import { animalBullsApi, animalLicensesApi } from '@/api/license/livestock'
import * as sample from '../../sample/feeds'
import { registry } from '../../server/registry'

// Each registry names the fields in which a search looks (`search`), and, if its records expire, the field that says
// when (`ends`).

registry(animalLicensesApi, {
  rows: sample.animalLicenses,
  id: 'pdtAnimalLicensesId',
  search: ['licNumber', 'entName'],
  ends: 'expiredAt',
})
registry(animalBullsApi, {
  rows: sample.breedingBulls,
  id: 'pdtAnimalBullsId',
  search: ['bullNum', 'entName'],
})

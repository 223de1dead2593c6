import { farmGeographyMarkApi, farmGreensApi, farmPollutionApi } from '@/api/license/farmProduct'
import * as sample from '../../sample/feeds'
import { registry } from '../../server/registry'

// Each registry names the fields in which a search looks (`search`), and, if its records expire, the field with their
// last day or their whole period (`ends`).

registry(farmPollutionApi, {
  rows: sample.pollutionFree,
  id: 'pdtFarmPollutionId',
  search: ['productName', 'certificateId', 'applicantFullname'],
  ends: 'certificateDateStr',
})
registry(farmGeographyMarkApi, {
  rows: sample.geographyMarks,
  id: 'pdtFarmGeographyMarkId',
  search: ['name', 'certiNo', 'owner'],
})
registry(farmGreensApi, {
  rows: sample.greenFoods,
  id: 'pdtFarmGreensId',
  search: ['proName', 'entName', 'markNumber'],
  ends: 'validTerm',
})

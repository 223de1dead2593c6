import {
  fertilizerAssociationApi,
  fertilizerFilingApi,
  fertilizerRegisterApi,
  type FertilizerAssociation,
} from '@/api/license/fertilizer'
import * as sample from '../../sample/fertilizers'
import { answer } from '../../server/answer'
import { registry } from '../../server/registry'

/** Whether the directory of enterprises has more about the company, so that the app can lead there. */
const isEnterpriseOnFile = (name: string) => sample.fertilizerEnterprises.some((one) => one.entName === name)

// Each registry names the fields in which a search looks (`search`) and, if its records expire, the field that says
// when (`ends`). `fitsQuery` tests what the app sends beside the search key.

const registers = registry(fertilizerRegisterApi, {
  rows: sample.fertilizerRegisters,
  id: 'pdtFertilizerRegistersId',
  search: ['regNumber', 'tempRegNumber', 'comName', 'entName'],
  ends: 'expiredAt',
  flags: { linkSupervises: (row) => isEnterpriseOnFile(row.entName) },
})
const filings = registry(fertilizerFilingApi, {
  rows: sample.fertilizerFilings,
  id: 'pdtFertilizerProId',
  search: ['recordNumber', 'generalName', 'companyName'],
  fitsQuery: (row, query) => !query.category || row.category === query.category,
  flags: { linkSupervises: (row) => isEnterpriseOnFile(row.companyName) },
})

answer(fertilizerRegisterApi.fodderEnterpriseDetail, ({ params }) =>
  sample.fertilizerEnterprises.filter((one) => one.entName === params.entName),
)

/** One look-up searches the registered and the filed fertilisers together. */
const registeredAndFiled: FertilizerAssociation[] = [
  ...sample.fertilizerRegisters.map((row) => ({
    ...registers.withFlags(row),
    fertilizerType: 'registers',
    pdtFertilizerId: row.pdtFertilizerRegistersId,
  })),
  ...sample.fertilizerFilings.map((row) => ({
    ...filings.withFlags(row),
    fertilizerType: 'pro',
    pdtFertilizerId: row.pdtFertilizerProId,
    // A filing has no last day.
    isExpire: 0,
  })),
]
registry(fertilizerAssociationApi, {
  rows: registeredAndFiled,
  id: 'pdtFertilizerId',
  search: ['regNumber', 'tempRegNumber', 'entName', 'recordNumber', 'companyName'],
  // Each answer looks anew whether a registration has expired. The rows above say only whether it had at the start.
  ends: 'expiredAt',
})

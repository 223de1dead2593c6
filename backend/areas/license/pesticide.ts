import {
  pesticideDisableApi,
  pesticideHolderApi,
  pesticideProdLicenseApi,
  pesticideRegisterApi,
  pesticideSaleLicenseApi,
} from '@/api/license/pesticide'
import * as sample from '../../sample/pesticides'
import { answer } from '../../server/answer'
import { requireRecord, hasMatches, registry } from '../../server/registry'
import { addTraceCodes } from '../../server/traceCodes'

/** The data sheet of an ingredient, by its Chinese and its English name. */
const dataSheet = (chineseName: string, englishName: string) =>
  sample.pesticideEffectives.find((one) => one.cnAbbrName === chineseName && one.enName === englishName)

// Each registry names the fields in which a search looks (`search`) and, if its records expire, the one with their
// expiry (`ends`). Fields that begin with `link` say whether another registry has something about a record, so that the
// app can lead there. `hasMatches()` searches that registry, by the code in its path. `fitsQuery` tests what the app
// sends beside the search key.

const registrations = sample.pesticideRegisters.map((registration) => ({
  ...registration,
  constituents: registration.constituents.map((one) => ({
    ...one,
    linkEffective: Number(!!dataSheet(one.constituentCn, one.constituentEn)),
  })),
}))
const registrationRegistry = registry(pesticideRegisterApi, {
  rows: registrations,
  id: 'pdtPesticideRegisterId',
  search: ['certificateCode', 'pesticideName', 'holderName'],
  ends: 'validLastDay',
  fitsQuery: (row, query) =>
    !query.pdtPesticideRegisterId || row.pdtPesticideRegisterId === query.pdtPesticideRegisterId,
})

/** The registration whose number stands in the code on a package. */
const registrationOfCode = (code: string) => registrations.find((one) => code.includes(one.certificateCode))

answer(pesticideRegisterApi.scanPesticideCode, ({ params }) => {
  const registration = registrationOfCode(params.qrLink)
  // `withFlags()` adds whether the registration has expired.
  return registration ? registrationRegistry.withFlags(registration) : null
})
answer(pesticideRegisterApi.getConstituent, ({ params }) =>
  requireRecord(dataSheet(params.cnAbbrName, params.enName)),
)
answer(pesticideHolderApi.enterpriseDetail, ({ params }) =>
  requireRecord(sample.pesticideHolders.find((one) => one.enterpriseName === params.enterpriseName)),
)

registry(pesticideDisableApi, {
  rows: sample.pesticideBans,
  id: 'pdtPesticideDisableId',
  search: ['chineseName', 'englishName'],
  suggest: ['chineseName'],
})
answer(pesticideDisableApi.listByRegister, ({ params }) => {
  const registration = sample.pesticideRegisters.find(
    (one) => one.pdtPesticideRegisterId === params.pdtPesticideRegisterId,
  )
  const names = registration?.constituents.map((one) => one.constituentCn) ?? []
  return sample.pesticideBans.filter((ban) => names.includes(ban.chineseName))
})

registry(pesticideProdLicenseApi, {
  rows: sample.pesticideProdLicenses,
  id: 'pdtPesticideProId',
  search: ['licenceCode', 'enterpriseName'],
  ends: 'expiryDateString',
  flags: { linkRegister: (row) => hasMatches('pdtPesticideRegister', row.enterpriseName) },
})
registry(pesticideSaleLicenseApi, {
  rows: sample.pesticideSaleLicenses,
  id: 'pdtPesticideBusiId',
  search: ['licenceCode', 'enterpriseName'],
  ends: 'expiryDateString',
})

addTraceCodes((code) => {
  if (!code.includes('/pesticide')) return undefined
  // Without a registration the data stay empty, and the app says that it has found none.
  const { certificateCode, pdtPesticideRegisterId } = registrationOfCode(code) ?? {}
  return { type: 'pesticide', data: { certificateCode, pdtPesticideRegisterId } }
})

import {
  pesticideDisableApi,
  pesticideHolderApi,
  pesticideProdLicenseApi,
  pesticideRegisterApi,
  pesticideSaleLicenseApi,
} from '@/api/license/pesticide'
import * as sample from '../../sample/pesticides'
import { answer, refuse } from '../../server/answer'
import { finds, registry } from '../../server/registry'
import { traceCode } from '../../server/traceCodes'

const hasSheet = (cn: string, en: string) =>
  sample.pesticideEffectives.some((one) => one.cnAbbrName === cn && one.enName === en)

const registers = registry(pesticideRegisterApi, {
  rows: sample.pesticideRegisters.map((register) => ({
    ...register,
    constituents: register.constituents.map((one) => ({
      ...one,
      linkEffective: Number(hasSheet(one.constituentCn, one.constituentEn)),
    })),
  })),
  id: 'pdtPesticideRegisterId',
  search: ['certificateCode', 'pesticideName', 'holderName'],
  ends: 'validLastDay',
  narrow: (row, query) =>
    !query.pdtPesticideRegisterId || row.pdtPesticideRegisterId === query.pdtPesticideRegisterId,
})

answer(pesticideRegisterApi.scanPesticideCode, ({ params }) => {
  const found = sample.pesticideRegisters.find((one) => params.qrLink.includes(one.certificateCode))
  return found ? registers.dress(found) : null
})
answer(
  pesticideRegisterApi.getConstituent,
  ({ params }) =>
    sample.pesticideEffectives.find(
      (one) => one.cnAbbrName === params.cnAbbrName && one.enName === params.enName,
    ) ?? refuse('未查询到相关数据'),
)
answer(
  pesticideHolderApi.enterpriseDetail,
  ({ params }) =>
    sample.pesticideHolders.find((one) => one.enterpriseName === params.enterpriseName) ??
    refuse('未查询到相关数据'),
)

registry(pesticideDisableApi, {
  rows: sample.pesticideBans,
  id: 'pdtPesticideDisableId',
  search: ['chineseName', 'englishName'],
  suggest: ['chineseName'],
})
answer(pesticideDisableApi.listByRegister, ({ params }) => {
  const register = sample.pesticideRegisters.find(
    (one) => one.pdtPesticideRegisterId === params.pdtPesticideRegisterId,
  )
  const names = register?.constituents.map((one) => one.constituentCn) ?? []
  return sample.pesticideBans.filter((ban) => names.includes(ban.chineseName))
})

registry(pesticideProdLicenseApi, {
  rows: sample.pesticideProdLicenses,
  id: 'pdtPesticideProId',
  search: ['licenceCode', 'enterpriseName'],
  ends: 'expiryDateString',
  flags: { linkRegister: (row) => finds('pdtPesticideRegister', row.enterpriseName) },
})
registry(pesticideSaleLicenseApi, {
  rows: sample.pesticideSaleLicenses,
  id: 'pdtPesticideBusiId',
  search: ['licenceCode', 'enterpriseName'],
  ends: 'expiryDateString',
})

traceCode((code) => {
  if (!code.includes('/pesticide')) return undefined
  const found = sample.pesticideRegisters.find((one) => code.includes(one.certificateCode))
  const { certificateCode, pdtPesticideRegisterId } = found ?? {}
  return { type: 'pesticide', data: found ? { certificateCode, pdtPesticideRegisterId } : {} }
})

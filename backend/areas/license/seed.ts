import QRCode from 'qrcode'
import {
  seedBranchApi,
  seedConsignedApi,
  seedIntroductionApi,
  seedLicenseApi,
  seedProtectApi,
  seedQueryApi,
  seedStopApi,
  seedUnpackedApi,
  type SaleFiling,
} from '@/api/license/seed'
import * as sample from '../../sample/seeds'
import { answer, page } from '../../server/answer'
import { lazyFile } from '../../server/files'
import { requireRecord, hasMatches, registry } from '../../server/registry'
import { addRoutes } from '../../server/routes'
import { sendTable } from '../../server/standIn'
import { addTraceCodes } from '../../server/traceCodes'

const isApproved = (number: string) =>
  sample.varieties.some((one) => one.typeId === 1 && one.number === number)
const isRegistered = (number: string) =>
  sample.varieties.some((one) => one.typeId === 2 && one.number === number)
const byNumber = {
  linkChecks: (row: { number: string }) => isApproved(row.number),
  linkRegisters: (row: { number: string }) => isRegistered(row.number),
}

const named = (typeId: number, name: string, crop: string) =>
  sample.varieties.some((one) => one.typeId === typeId && one.name === name && one.crop === crop)
const byName = {
  linkChecks: (row: SaleFiling) => named(1, row.varietyName, row.cropName),
  linkRegisters: (row: SaleFiling) => named(2, row.varietyName, row.cropName),
}

registry(seedLicenseApi, {
  rows: sample.seedLicenses,
  id: 'pdtSeedLicensesId',
  search: ['outLicense', 'entName', 'varietyNumbers'],
  suggest: ['outLicense', 'entName'],
  ends: 'expiredAt',
  keys: ['creditCode', 'license'],
  flags: {
    linkSafes: (row) => hasMatches('pdtSeedSafes', row.entName),
    linkOperabranch: (row) => hasMatches('pdtSeedOperabranch', row.entName),
    linkOperaconagen: (row) => hasMatches('pdtSeedOperaconagen', row.outLicense),
    linkOperanotpack: (row) => hasMatches('pdtSeedOperanotpack', row.outLicense),
  },
})

const licenseOf = (id: string) =>
  requireRecord(sample.seedLicenses.find((one) => one.pdtSeedLicensesId === id))

/** The code that is printed on a licence. */
const codePicture = ({ pdtSeedLicensesId, outLicense }: { pdtSeedLicensesId: string; outLicense: string }) =>
  lazyFile(`license/${pdtSeedLicensesId}.png`, '二维码.png', () => QRCode.toBuffer(outLicense))

answer(seedLicenseApi.mainBook, ({ params }) => {
  const license = licenseOf(params.pdtSeedLicensesId)
  const book = sample.mainCertificate(license)
  return { ...book, qrLike: book.qrLike && codePicture(license) }
})
answer(seedLicenseApi.deputyBook, ({ params }) => {
  const license = licenseOf(params.pdtSeedLicensesId)
  const entries = sample.deputyEntries(license)
  const found = entries.filter((one) => `${one.name}\n${one.numbe}`.includes(params.searchKey.trim()))
  return page(found, params, (one) => ({
    ...one,
    qrLike: codePicture(license),
    linkChecks: Number(isApproved(one.numbe)),
    linkRegisters: Number(isRegistered(one.numbe)),
  }))
})

registry(seedStopApi, {
  rows: sample.seedStops,
  id: 'pdtSeedStopsId',
  search: ['varietyName', 'number'],
  keys: ['number'],
  flags: byNumber,
})

const links = {
  linkStops: ({ number }: { number: string }) => hasMatches('pdtSeedStops', number),
  linkLicenses: ({ number }: { number: string }) => hasMatches('pdtSeedLicenses', number),
  linkRecords: ({ number }: { number: string }) => hasMatches('pdtSeedBootRecords', number),
  linkSafes: ({ varietyName }: { varietyName: string }) => hasMatches('pdtSeedSafes', varietyName),
  linkOperaconagen: ({ varietyName }: { varietyName: string }) =>
    hasMatches('pdtSeedOperaconagen', varietyName),
  linkOperanotpack: ({ varietyName }: { varietyName: string }) =>
    hasMatches('pdtSeedOperanotpack', varietyName),
}

const { list, thinkList } = seedQueryApi
const varietyRegistry = registry(
  { list, thinkList },
  {
    rows: sample.seedVarieties,
    id: 'id',
    search: ['varietyName', 'number'],
    flags: links,
  },
)

answer(seedQueryApi.detail, ({ params }) => {
  const { typeId, id, number, varietyName, cropName } = params
  const asked = (one: sample.Variety) =>
    id ? one.id === id : number ? one.number === number : one.name === varietyName && one.crop === cropName
  const found = requireRecord(sample.varieties.find((one) => String(one.typeId) === typeId && asked(one)))
  const row = requireRecord(sample.seedVarieties.find((one) => one.id === found.id))
  if (found.typeId === 3) return { text: row.commerce! }
  const dressed = varietyRegistry.withFlags(row)
  const flags = Object.fromEntries(
    Object.keys(links).map((flag) => [flag, dressed[flag as keyof typeof links]]),
  )
  const record = found.typeId === 1 ? sample.approvedVariety(found) : sample.registeredVariety(found)
  const introductions = sample.seedIntroductions.filter((one) => one.number === found.number)
  return { ...record, ...flags, pdtSeedBootRecordsList: introductions }
})

answer(seedQueryApi.getCommerceByNumber, ({ params }) => {
  const found = requireRecord(sample.varieties.find((one) => one.number === params.number))
  return {
    text: `\n${found.name}由${found.company.name}选育，${found.year}年通过审定或登记。\n`.concat(
      '在多点试验中表现稳定，田间综合性状良好，适应性广。\n'.repeat(8),
    ),
  }
})

registry(seedBranchApi, {
  rows: sample.branchFilings,
  id: 'pdtSeedOperabranchId',
  search: ['branchesName', 'filingNumber', 'degBranchesName'],
  flags: {
    linkDegBranches: (row) => sample.seedLicenses.some((one) => one.creditCode === row.degBranchesNameCode),
  },
})

const withTotal = (rows: SaleFiling[], total: number) => ({ records: rows, total })
const holdsLicense = (row: SaleFiling) =>
  sample.seedLicenses.some((one) => one.license === row.degbusinessLicensenumbers)
const sales = {
  search: [
    'filingNumber',
    'varietyName',
    'branchesName',
    'degbusinessLicensenumbers',
  ] as (keyof SaleFiling)[],
  suggest: ['filingNumber', 'varietyName', 'branchesName'] as (keyof SaleFiling)[],
  flags: { ...byName, linkDegBranches: holdsLicense },
  shape: withTotal,
}

registry(seedConsignedApi, { rows: sample.consignedFilings, id: 'pdtSeedOperaconagenId', ...sales })
const unpacked = registry(seedUnpackedApi, {
  rows: sample.unpackedFilings,
  id: 'pdtSeedOperanotpackId',
  narrow: (row, query) => !query.cropName || row.cropName === query.cropName,
  ...sales,
})
answer(seedUnpackedApi.listByLicense, ({ params }) => {
  const found = sample.unpackedFilings.filter((one) => one.degbusinessLicensenumbers === params.license)
  return page(found, params, unpacked.withFlags)
})
answer(seedUnpackedApi.listByVarietyName, ({ params: { varietyName, cropName, ...query } }) => {
  const found = sample.unpackedFilings.filter(
    (one) => one.varietyName === varietyName && (!cropName || one.cropName === cropName),
  )
  return page(found, query, unpacked.withFlags)
})

registry(seedIntroductionApi, {
  rows: sample.seedIntroductions,
  id: 'pdtSeedBootRecordsId',
  search: ['number', 'varietyName', 'recordNum', 'recordName'],
  flags: byNumber,
})

registry(seedProtectApi, {
  rows: sample.seedRights,
  id: 'pdtSeedSafesId',
  search: ['breedName', 'applicant', 'owner', 'appNo'],
  flags: {
    linkChecks: (row) => named(1, row.breedName, row.cropName),
    linkRegisters: (row) => named(2, row.breedName, row.cropName),
  },
})

/** A seed bag's code leads to a page of its own, which the server shows in place of the outside one. */
const BAG = /seed-bag\/(.+)$/
addTraceCodes((code) => {
  const number = BAG.exec(code)?.[1]
  if (!number) return undefined
  const known = sample.varieties.some((one) => one.number === decodeURIComponent(number))
  return { type: 'seed', data: known ? `/stand-in/seed-bag/${number}` : '' }
})

addRoutes((app) => {
  app.get('/stand-in/seed-bag/:number', (request, reply) => {
    const { number } = request.params as { number: string }
    const found = sample.varieties.find((one) => one.number === number)
    if (!found) return reply.code(404).send('未查询到相关数据')
    const rows = [
      ['品种名称', found.name],
      ['审定登记编号', found.number],
      ['作物种类', found.crop],
      ['生产经营者', found.company.name],
    ]
    return sendTable(reply, '种子追溯信息（模拟页面）', rows)
  })
})

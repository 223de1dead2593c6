import QRCode from 'qrcode'
import {
  seedBranchApi,
  seedConsignedApi,
  seedIntroductionApi,
  seedLicenseApi,
  seedProtectApi,
  seedQueryApi,
  seedStopApi,
  packedSeedApi,
  type SaleFiling,
} from '@/api/license/seed'
import * as sample from '../../sample/seeds'
import { answer, page } from '../../server/answer'
import { lazyFile } from '../../server/files'
import { requireRecord, hasMatches, registry } from '../../server/registry'
import { addRoutes } from '../../server/routes'
import { sendTable } from '../../server/standIn'
import { addTraceCodes } from '../../server/traceCodes'

const { APPROVED, REGISTERED, TEXT_ONLY } = sample

/** The codes by which the paths of the registries about seed name them. */
const moduleCodes = {
  licenses: 'pdtSeedLicenses',
  branches: 'pdtSeedOperabranch',
  consignedSeed: 'pdtSeedOperaconagen',
  packedSeed: 'pdtSeedOperanotpack',
  stoppedVarieties: 'pdtSeedStops',
  introductions: 'pdtSeedBootRecords',
  varietyRights: 'pdtSeedSafes',
}

// In the calls of `registry()`, `keys` are the fields by which a single record can be asked for, beside its id. `ends`
// is the field that says when a record expires. `flags` say whether another registry has something about a record:
// `linkChecks` its approved variety, `linkRegisters` its registered variety, and `linkDegBranches` the seed licence of
// the company that opened the branch or has the seed sold.

const isApproved = (number: string) =>
  sample.varieties.some((one) => one.typeId === APPROVED && one.number === number)
const isRegistered = (number: string) =>
  sample.varieties.some((one) => one.typeId === REGISTERED && one.number === number)
const flagsByNumber = {
  linkChecks: (row: { number: string }) => isApproved(row.number),
  linkRegisters: (row: { number: string }) => isRegistered(row.number),
}

const hasVariety = (typeId: number, name: string, crop: string) =>
  sample.varieties.some((one) => one.typeId === typeId && one.name === name && one.crop === crop)
const flagsByName = {
  linkChecks: (row: SaleFiling) => hasVariety(APPROVED, row.varietyName, row.cropName),
  linkRegisters: (row: SaleFiling) => hasVariety(REGISTERED, row.varietyName, row.cropName),
}

registry(seedLicenseApi, {
  rows: sample.seedLicenses,
  id: 'pdtSeedLicensesId',
  search: ['outLicense', 'entName', 'varietyNumbers'],
  suggest: ['outLicense', 'entName'],
  ends: 'expiredAt',
  keys: ['creditCode', 'license'],
  flags: {
    linkSafes: (row) => hasMatches(moduleCodes.varietyRights, row.entName),
    linkOperabranch: (row) => hasMatches(moduleCodes.branches, row.entName),
    linkOperaconagen: (row) => hasMatches(moduleCodes.consignedSeed, row.outLicense),
    linkOperanotpack: (row) => hasMatches(moduleCodes.packedSeed, row.outLicense),
  },
})

const requireLicense = (id: string) =>
  requireRecord(sample.seedLicenses.find((one) => one.pdtSeedLicensesId === id))

/** The code that is printed on a licence. */
const codePicture = ({ pdtSeedLicensesId, outLicense }: { pdtSeedLicensesId: string; outLicense: string }) =>
  lazyFile(`license/${pdtSeedLicensesId}.png`, '二维码.png', () => QRCode.toBuffer(outLicense))

answer(seedLicenseApi.mainBook, ({ params }) => {
  const license = requireLicense(params.pdtSeedLicensesId)
  const book = sample.mainCertificate(license)
  // In the sample, `qrLike` only says whether the main certificate bears a code. The deputy certificate below always
  // does.
  return { ...book, qrLike: book.qrLike && codePicture(license) }
})
answer(seedLicenseApi.deputyBook, ({ params }) => {
  const license = requireLicense(params.pdtSeedLicensesId)
  const key = params.searchKey.trim()
  const entries = sample.deputyEntries(license).filter((one) => `${one.name}\n${one.numbe}`.includes(key))
  return page(entries, params, (one) => ({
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
  flags: flagsByNumber,
})

/** The other registries to which a variety may lead. */
const varietyFlags = {
  linkStops: ({ number }: { number: string }) => hasMatches(moduleCodes.stoppedVarieties, number),
  linkLicenses: ({ number }: { number: string }) => hasMatches(moduleCodes.licenses, number),
  linkRecords: ({ number }: { number: string }) => hasMatches(moduleCodes.introductions, number),
  linkSafes: ({ varietyName }: { varietyName: string }) => hasMatches(moduleCodes.varietyRights, varietyName),
  linkOperaconagen: ({ varietyName }: { varietyName: string }) =>
    hasMatches(moduleCodes.consignedSeed, varietyName),
  linkOperanotpack: ({ varietyName }: { varietyName: string }) =>
    hasMatches(moduleCodes.packedSeed, varietyName),
}

// Without `detail`, which is answered below in a way of its own.
const { list, thinkList } = seedQueryApi
const varietyRegistry = registry(
  { list, thinkList },
  {
    rows: sample.varietyRows,
    id: 'id',
    search: ['varietyName', 'number'],
    flags: varietyFlags,
  },
)

/** A variety by its id, its number, or its name together with its crop, whichever the screen before knows. */
answer(seedQueryApi.detail, ({ params }) => {
  const { typeId, id, number, varietyName, cropName } = params
  const isAsked = (one: sample.Variety) => {
    if (id) return one.id === id
    if (number) return one.number === number
    return one.name === varietyName && one.crop === cropName
  }
  const variety = requireRecord(sample.varieties.find((one) => String(one.typeId) === typeId && isAsked(one)))
  const row = requireRecord(sample.varietyRows.find((one) => one.id === variety.id))
  if (variety.typeId === TEXT_ONLY) return { text: row.commerce! }
  const record =
    variety.typeId === APPROVED ? sample.approvedVariety(variety) : sample.registeredVariety(variety)
  const { linkStops, linkLicenses, linkRecords, linkSafes, linkOperaconagen, linkOperanotpack } =
    varietyRegistry.withFlags(row)
  return {
    ...record,
    linkStops,
    linkLicenses,
    linkRecords,
    linkSafes,
    linkOperaconagen,
    linkOperanotpack,
    pdtSeedBootRecordsList: sample.seedIntroductions.filter((one) => one.number === variety.number),
  }
})

answer(seedQueryApi.getCommerceByNumber, ({ params }) => {
  const variety = requireRecord(sample.varieties.find((one) => one.number === params.number))
  const origin = `\n${variety.name}由${variety.company.name}选育，${variety.year}年通过审定或登记。\n`
  // Long enough to scroll, as the real texts are.
  return { text: origin + '在多点试验中表现稳定，田间综合性状良好，适应性广。\n'.repeat(8) }
})

registry(seedBranchApi, {
  rows: sample.branchFilings,
  id: 'pdtSeedOperabranchId',
  search: ['branchesName', 'filingNumber', 'degBranchesName'],
  flags: {
    linkDegBranches: (row) => sample.seedLicenses.some((one) => one.creditCode === row.degBranchesNameCode),
  },
})

/**
 * A list of sale filings also says how many there are. The lists of the other registries here answer the rows alone.
 */
const withTotal = (rows: SaleFiling[], total: number) => ({ records: rows, total })
const hasSeedLicense = (row: SaleFiling) =>
  sample.seedLicenses.some((one) => one.license === row.degbusinessLicensenumbers)
/** The options that the registries of both kinds of sale filings have in common. */
const saleOptions = {
  search: [
    'filingNumber',
    'varietyName',
    'branchesName',
    'degbusinessLicensenumbers',
  ] as (keyof SaleFiling)[],
  suggest: ['filingNumber', 'varietyName', 'branchesName'] as (keyof SaleFiling)[],
  flags: { ...flagsByName, linkDegBranches: hasSeedLicense },
  listAnswer: withTotal,
}

registry(seedConsignedApi, { rows: sample.consignedFilings, id: 'pdtSeedOperaconagenId', ...saleOptions })
const packedSeeds = registry(packedSeedApi, {
  rows: sample.packedSeedFilings,
  id: 'pdtSeedOperanotpackId',
  fitsQuery: (row, query) => !query.cropName || row.cropName === query.cropName,
  ...saleOptions,
})
answer(packedSeedApi.listByLicense, ({ params }) => {
  const filings = sample.packedSeedFilings.filter((one) => one.degbusinessLicensenumbers === params.license)
  return page(filings, params, packedSeeds.withFlags)
})
answer(packedSeedApi.listByVarietyName, ({ params }) => {
  const { varietyName, cropName } = params
  const filings = sample.packedSeedFilings.filter(
    (one) => one.varietyName === varietyName && (!cropName || one.cropName === cropName),
  )
  return page(filings, params, packedSeeds.withFlags)
})

registry(seedIntroductionApi, {
  rows: sample.seedIntroductions,
  id: 'pdtSeedBootRecordsId',
  search: ['number', 'varietyName', 'recordNum', 'recordName'],
  flags: flagsByNumber,
})

registry(seedProtectApi, {
  rows: sample.seedRights,
  id: 'pdtSeedSafesId',
  search: ['breedName', 'applicant', 'owner', 'appNo'],
  flags: {
    linkChecks: (row) => hasVariety(APPROVED, row.breedName, row.cropName),
    linkRegisters: (row) => hasVariety(REGISTERED, row.breedName, row.cropName),
  },
})

/** The code on a seed bag is the address of a page about its variety, for which the page below stands in. */
const BAG_CODE = /seed-bag\/(.+)$/
addTraceCodes((code) => {
  const number = BAG_CODE.exec(code)?.[1]
  if (!number) return undefined
  const isKnown = sample.varieties.some((one) => one.number === decodeURIComponent(number))
  return { type: 'seed', data: isKnown ? `/stand-in/seed-bag/${number}` : '' }
})

addRoutes((app) => {
  app.get('/stand-in/seed-bag/:number', (request, reply) => {
    const { number } = request.params as { number: string }
    const variety = sample.varieties.find((one) => one.number === number)
    if (!variety) return reply.code(404).send('未查询到相关数据')
    const rows = [
      ['品种名称', variety.name],
      ['审定登记编号', variety.number],
      ['作物种类', variety.crop],
      ['生产经营者', variety.company.name],
    ]
    return sendTable(reply, '种子追溯信息（模拟页面）', rows)
  })
})

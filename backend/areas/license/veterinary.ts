import {
  beastGnxsyzcApi,
  beastHyjdcjjgApi,
  beastJksybyApi,
  beastJksyzcApi,
  beastLcsyspApi,
  beastSybqsmsApi,
  beastSycppzwhApi,
  beastSygjbzApi,
  beastSyjdcjjgApi,
  beastSyjyxkzApi,
  beastSyscqyApi,
  beastSyswzppqfglApi,
  enterpriseBackStorageProdApi,
  enterpriseInnerStorageLicenseApi,
  enterpriseInnerStorageProdApi,
  enterpriseOuterStorageLicenseApi,
  enterpriseOuterStorageProdApi,
  type DrugDocument,
  type StorageRecordApi,
} from '@/api/license/veterinary'
import { makePdf } from '../../documents/pdf'
import * as sample from '../../sample/veterinary'
import { answer } from '../../server/answer'
import { lazyFile } from '../../server/files'
import { requireRecord, hasMatches, registry } from '../../server/registry'
import { addTraceCodes } from '../../server/traceCodes'

// Each registry names the fields in which a search looks (`search`), and, if its records expire, the field that says
// when (`ends`). Its flags say whether another registry has something about a record, so that the app can lead there.
// `hasMatches()` searches that registry, by the code in its path. Officers narrow a search by the labels in `filters`.
// The operation `laterOrFiltered` answers such a search, and further pages. `src/api/license/veterinary.ts` says what
// the short names of the fields mean.

const hasMaker = (name: string) => hasMatches('pdtBeastSyscqy', name)
/** The insert is the leaflet in a drug's package. */
const hasInsert = (name: string) => hasMatches('pdtBeastSybqsms', name)
const hasApproval = (numberOrName: string) => hasMatches('pdtBeastSycppzwh', numberOrName)

registry(beastSyscqyApi, {
  rows: sample.drugMakers,
  id: 'pdtBeastSyscqyId',
  search: ['qymc', 'xkzh', 'gmpZsh'],
  suggest: ['qymc'],
  flags: {
    isXkzh: (row) => sample.productionLicenses.some((one) => one.xkzh === row.xkzh),
    isGmp: (row) => sample.gmpCertificates.some((one) => one.qydm === row.qydm),
    isPzwh: (row) => hasApproval(row.qymc),
    isSyjdcjjg: (row) => hasMatches('pdtBeastSyjdcjjg', row.qymc),
  },
})
answer(beastSyscqyApi.detailByLicenseNo, ({ params }) =>
  requireRecord(sample.productionLicenses.find((one) => one.xkzh === params.xkzh)),
)
answer(beastSyscqyApi.detailByGMPqydm, ({ params }) =>
  sample.gmpCertificates.filter((one) => one.qydm === params.gmpQydm),
)
answer(beastSyscqyApi.detailGMPById, ({ params }) =>
  requireRecord(sample.gmpCertificates.find((one) => one.pdtBeastGmpId === params.id)),
)
answer(beastSyscqyApi.detailGMPByName, ({ params }) =>
  requireRecord(sample.gmpCertificates.find((one) => one.gmpZsh === params.gmpZsh)),
)

registry(beastSyjyxkzApi, {
  rows: sample.drugDealers,
  id: 'pdtBeastSyjyxkzId',
  search: ['qymc', 'xkzh', 'fddbr'],
  ends: 'yxqz',
})

registry(beastSycppzwhApi, {
  rows: sample.drugApprovals,
  id: 'pdtBeastSycppzwhId',
  search: ['pzwh', 'tym', 'spm', 'qymc'],
  ends: 'yxq',
  flags: {
    isSyscqy: (row) => hasMaker(row.qymc),
    isSybqsms: (row) => hasInsert(row.tym),
    isSygjbz: (row) => hasMatches('pdtBeastSygjbz', row.tym),
    isSyswzppqfgl: (row) => hasMatches('pdtBeastSyswzppqfgl', row.pzwh),
    isHyjdcjjg: (row) => hasMatches('pdtBeastHyjdcjjg', row.pzwh),
    isSyjdcjjg: (row) => hasMatches('pdtBeastSyjdcjjg', row.pzwh),
  },
})

/** The approved drug whose package carries the code. Behind "81690" stands the id of its approval. */
function drugOfCode(code: string) {
  const id = /veterinary\?code=81690(\d+)$/.exec(code)?.[1]
  return sample.drugApprovals.find((one) => one.pdtBeastSycppzwhId === id)
}

/** How often each code was looked up. The answer says so. */
const lookupCounts = new Map<string, number>()

/**
 * What the code on a package tells about the drug, counting the look-up. Nothing for a code that isn't on a package.
 */
function trace(code: string) {
  const drug = drugOfCode(code)
  if (!drug) return undefined
  const count = (lookupCounts.get(code) ?? 0) + 1
  lookupCounts.set(code, count)
  return { pzwh: drug.pzwh, pdtBeastTmcpxxVO: sample.tracedPackage(drug, count) }
}
answer(beastSycppzwhApi.scanVeterinaryCode, ({ params }) => trace(params.qrLink) ?? null)
addTraceCodes((code) => {
  if (!/veterinary\?code=/.test(code)) return undefined
  return { type: 'beast', data: trace(code)?.pdtBeastTmcpxxVO ?? { msg: '该码尚未在追溯系统中入库' } }
})

/** Makes the PDF file that a record names in `newFileName`. Some records name none. */
function addDocument({ downloadPath, newFileName }: DrugDocument, title: string, lines: string[]) {
  if (!newFileName) return
  lazyFile(`${downloadPath}/${newFileName}`, newFileName, () =>
    makePdf({ title, blocks: lines.map((text) => ({ text, indent: true })) }),
  )
}
for (const one of sample.drugStandards)
  addDocument(one, one.bzmc, [
    `标准编码：${one.bzbm || '—'}`,
    `规格：${one.gg}`,
    '本品应符合性状、鉴别、检查和含量测定各项规定。',
  ])
for (const one of sample.drugInserts)
  addDocument(one, `${one.tym}说明书`, [
    `兽药名称：${one.tym}`,
    `规格：${one.gg || '—'}`,
    '用法与用量、不良反应、注意事项及休药期按批准的说明书执行。',
  ])

registry(beastSygjbzApi, { rows: sample.drugStandards, id: 'pdtBeastSygjbzId', search: ['bzmc'] })
registry(beastSybqsmsApi, { rows: sample.drugInserts, id: 'id', search: ['tym'] })

registry(beastJksyzcApi, {
  rows: sample.importedDrugs,
  id: 'pdtBeastJksyzcId',
  search: ['symc', 'zsh', 'sccmc', 'scqymc'],
  ends: 'yxqx',
  flags: {
    isJksybqsms: (row) => hasInsert(row.symc),
    isJksyby: (row) => hasMatches('pdtBeastJksyby', row.symc),
  },
})

/** For each unit in a list "1" if it is a registered maker, else "0"; both lists are joined by "、". */
const makerFlags = (names: string) =>
  names
    .split('、')
    .map((name) => (hasMaker(name) ? '1' : '0'))
    .join('、')
registry(beastGnxsyzcApi, {
  rows: sample.newDrugs.map((row) => ({ ...row, isSyscqy: makerFlags(row.yzdw) })),
  id: 'pdtBeastGnxsyzcId',
  search: ['xsymc', 'zsh'],
  filters: [{ field: 'lb', labels: sample.newDrugClasses }],
  laterOrFiltered: beastGnxsyzcApi.listByOption,
  flags: {
    isGnsybqsms: (row) => hasInsert(row.xsymc),
    isLcsysp: (row) => hasMatches('pdtBeastLcsysp', row.xsymc),
  },
})

registry(beastJksybyApi, {
  rows: sample.importedBatches,
  id: 'pdtBeastJksybyId',
  search: ['zczsh', 'cpmc', 'ph', 'dljg', 'scqy'],
  ends: 'sxrq',
  flags: { isZsh: (row) => hasMatches('pdtBeastJksyzc', row.zczsh) },
})
registry(beastSyswzppqfglApi, {
  rows: sample.domesticBatches,
  id: 'beastSyswzppqfglId',
  search: ['pzwh', 'cpmc', 'ph', 'scqy'],
  ends: 'sxrq',
  flags: {
    isPzwh: (row) => hasApproval(row.pzwh),
    isSyscqy: (row) => hasMaker(row.scqy),
    isSybqsms: (row) => hasInsert(row.cpmc),
  },
})
registry(beastLcsyspApi, {
  rows: sample.clinicalTrials,
  id: 'pdtBeastLcsyspId',
  search: ['pjh', 'xmmc', 'sqdwmc'],
  ends: 'yxqx',
})

const { quarters, sampledYears, sampleResults } = sample
/** By the year, and by the quarter: the app sends the number of a quarter, not its label. */
const periodFilters = [
  { field: 'nd' as const, labels: sampledYears },
  { field: 'jd' as const, labels: quarters, sent: (label: string) => String(quarters.indexOf(label) + 1) },
]
const testedDrugFlags = {
  isPzwh: (row: { cpwh: string }) => hasApproval(row.cpwh),
  isSybqsms: (row: { cpmc: string }) => hasInsert(row.cpmc),
  isSyscqy: (row: { bcscqy: string }) => hasMaker(row.bcscqy),
}
registry(beastHyjdcjjgApi, {
  rows: sample.chemicalSamples,
  id: 'pdtBeastHyjdcjjgId',
  search: ['cpwh', 'bcscqy'],
  filters: [...periodFilters, { field: 'hylx', labels: sampleResults }],
  laterOrFiltered: beastHyjdcjjgApi.listByOption,
  flags: testedDrugFlags,
})
registry(beastSyjdcjjgApi, {
  rows: sample.crudeSamples,
  id: 'pdtBeastSyjdcjjgId',
  search: ['cpwh', 'bcscqy'],
  filters: [...periodFilters, { field: 'sylx', labels: sampleResults }],
  laterOrFiltered: beastSyjdcjjgApi.listByOption,
  flags: testedDrugFlags,
})

/** A registry of drugs that makers or dealers took into their stores, sent out or got back, by month. */
function storageRegistry(api: StorageRecordApi, rows: sample.StoredRecord[]) {
  const months = sample.storageMonths
  registry(api, {
    rows,
    id: 'id',
    search: ['qymc', 'tym', 'ph'],
    // The newest month comes first. It is shown if no other one is asked for.
    fitsQuery: (row, { scsjStr }) => row.month === (scsjStr || months[0]),
    laterOrFiltered: api.conditionList,
    listAnswer: (data) => ({ data, month: months }),
  })
  answer(api.getMonthList, () => months)
}

const { drugMakers, drugDealers, storageRecords } = sample
// Each registry needs ids of its own, so its first id is given here. Makers' records also name a day: `rkrq` when drugs
// were taken in, `ckrq` when they were sent out, `tkrq` when they came back.
storageRegistry(enterpriseInnerStorageProdApi, storageRecords(50001, drugMakers, 'rkrq'))
storageRegistry(enterpriseOuterStorageProdApi, storageRecords(51001, drugMakers, 'ckrq'))
storageRegistry(enterpriseBackStorageProdApi, storageRecords(52001, drugMakers, 'tkrq'))
storageRegistry(enterpriseInnerStorageLicenseApi, storageRecords(53001, drugDealers))
storageRegistry(enterpriseOuterStorageLicenseApi, storageRecords(54001, drugDealers))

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

const maker = (name: string) => hasMatches('pdtBeastSyscqy', name)
const insert = (name: string) => hasMatches('pdtBeastSybqsms', name)
const approval = (number: string) => hasMatches('pdtBeastSycppzwh', number)

registry(beastSyscqyApi, {
  rows: sample.drugMakers,
  id: 'pdtBeastSyscqyId',
  search: ['qymc', 'xkzh', 'gmpZsh'],
  suggest: ['qymc'],
  flags: {
    isXkzh: (row) => sample.productionLicenses.some((one) => one.xkzh === row.xkzh),
    isGmp: (row) => sample.gmpCertificates.some((one) => one.qydm === row.qydm),
    isPzwh: (row) => approval(row.qymc),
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
    isSyscqy: (row) => maker(row.qymc),
    isSybqsms: (row) => insert(row.tym),
    isSygjbz: (row) => hasMatches('pdtBeastSygjbz', row.tym),
    isSyswzppqfgl: (row) => hasMatches('pdtBeastSyswzppqfgl', row.pzwh),
    isHyjdcjjg: (row) => hasMatches('pdtBeastHyjdcjjg', row.pzwh),
    isSyjdcjjg: (row) => hasMatches('pdtBeastSyjdcjjg', row.pzwh),
  },
})

function packageOf(code: string) {
  const id = /veterinary\?code=81690(\d+)$/.exec(code)?.[1]
  return sample.drugApprovals.find((one) => one.pdtBeastSycppzwhId === id)
}
/** How often each code has been asked for. */
const asked = new Map<string, number>()
function trace(code: string) {
  const product = packageOf(code)
  if (!product) return undefined
  asked.set(code, (asked.get(code) ?? 0) + 1)
  return { pzwh: product.pzwh, pdtBeastTmcpxxVO: sample.tracedPackage(product, asked.get(code)!) }
}
answer(beastSycppzwhApi.scanVeterinaryCode, ({ params }) => trace(params.qrLink) ?? null)
addTraceCodes((code) => {
  if (!/veterinary\?code=/.test(code)) return undefined
  return { type: 'beast', data: trace(code)?.pdtBeastTmcpxxVO ?? { msg: '该码尚未在追溯系统中入库' } }
})

function keepDocument({ downloadPath, newFileName }: DrugDocument, title: string, lines: string[]) {
  if (!newFileName) return
  lazyFile(`${downloadPath}/${newFileName}`, newFileName, () =>
    makePdf({ title, blocks: lines.map((text) => ({ text, indent: true })) }),
  )
}
for (const one of sample.drugStandards)
  keepDocument(one, one.bzmc, [
    `标准编码：${one.bzbm || '—'}`,
    `规格：${one.gg}`,
    '本品应符合性状、鉴别、检查和含量测定各项规定。',
  ])
for (const one of sample.drugInserts)
  keepDocument(one, `${one.tym}说明书`, [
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
    isJksybqsms: (row) => insert(row.symc),
    isJksyby: (row) => hasMatches('pdtBeastJksyby', row.symc),
  },
})

const units = (names: string) => names.split('、').map((name) => (maker(name) ? '1' : '0'))
registry(beastGnxsyzcApi, {
  rows: sample.newDrugs.map((row) => ({
    ...row,
    // Known only when all registries are there.
    get isSyscqy() {
      return units(row.yzdw).join('、')
    },
  })),
  id: 'pdtBeastGnxsyzcId',
  search: ['xsymc', 'zsh'],
  filters: [{ field: 'lb', labels: sample.newDrugClasses }],
  more: beastGnxsyzcApi.listByOption,
  flags: {
    isGnsybqsms: (row) => insert(row.xsymc),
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
    isPzwh: (row) => approval(row.pzwh),
    isSyscqy: (row) => maker(row.scqy),
    isSybqsms: (row) => insert(row.cpmc),
  },
})
registry(beastLcsyspApi, {
  rows: sample.clinicalTrials,
  id: 'pdtBeastLcsyspId',
  search: ['pjh', 'xmmc', 'sqdwmc'],
  ends: 'yxqx',
})

const { quarters, sampledYears, sampleResults } = sample
const period = [
  { field: 'nd' as const, labels: sampledYears },
  { field: 'jd' as const, labels: quarters, sent: (label: string) => String(quarters.indexOf(label) + 1) },
]
const sampleFlags = {
  isPzwh: (row: { cpwh: string }) => approval(row.cpwh),
  isSybqsms: (row: { cpmc: string }) => insert(row.cpmc),
  isSyscqy: (row: { bcscqy: string }) => maker(row.bcscqy),
}
registry(beastHyjdcjjgApi, {
  rows: sample.chemicalSamples,
  id: 'pdtBeastHyjdcjjgId',
  search: ['cpwh', 'bcscqy'],
  filters: [...period, { field: 'hylx', labels: sampleResults }],
  more: beastHyjdcjjgApi.listByOption,
  flags: sampleFlags,
})
registry(beastSyjdcjjgApi, {
  rows: sample.crudeSamples,
  id: 'pdtBeastSyjdcjjgId',
  search: ['cpwh', 'bcscqy'],
  filters: [...period, { field: 'sylx', labels: sampleResults }],
  more: beastSyjdcjjgApi.listByOption,
  flags: sampleFlags,
})

function store(api: StorageRecordApi, rows: sample.StoredRecord[]) {
  const months = sample.storageMonths
  registry(api, {
    rows,
    id: 'id',
    search: ['qymc', 'tym', 'ph'],
    narrow: (row, { scsjStr }) => row.month === (scsjStr || months[0]),
    more: api.conditionList,
    shape: (data) => ({ data, month: months }),
  })
  answer(api.getMonthList, () => months)
}

const { drugMakers, drugDealers, storageRecords } = sample
store(enterpriseInnerStorageProdApi, storageRecords(50001, drugMakers, 'rkrq'))
store(enterpriseOuterStorageProdApi, storageRecords(51001, drugMakers, 'ckrq'))
store(enterpriseBackStorageProdApi, storageRecords(52001, drugMakers, 'tkrq'))
store(enterpriseInnerStorageLicenseApi, storageRecords(53001, drugDealers))
store(enterpriseOuterStorageLicenseApi, storageRecords(54001, drugDealers))

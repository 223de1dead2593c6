import { mapReply, SUCCESS, type Reply } from '@/api/operation'
import {
  beastSyscqyApi,
  type DrugApproval,
  type DrugDocument,
  type DrugMaker,
  type DrugSample,
  type ImportedDrug,
  type NewDrug,
} from '@/api/license/veterinary'
import { isSet, linkToRegistry, lookupLink, type Field } from '@/components/lookup/kinds'
import { storedDocument } from '../../parts/links'

// Links between the registries of veterinary drugs. Most records have a flag for each other registry (`is…`), and the
// link is shown only if it is set. The first five functions leave this test to their callers.

const FOLDER = 'pages/license/veterinaryDrug/'

export function makersLink(name: string, navTitle = '生产企业') {
  return lookupLink(`${FOLDER}veterinaryDrugEnterprise`, name, navTitle)
}
export function dealersLink(name: string) {
  return lookupLink(`${FOLDER}veterinaryDrugSaleLicense`, name, '经营许可')
}
export function approvalsLink(number: string) {
  return lookupLink(`${FOLDER}veterinaryDrugNo`, number, '批准文号')
}
export function importedDrugsLink(number: string) {
  return lookupLink(`${FOLDER}veterinaryDrugOuterRegister`, number, '进口兽药')
}
export function insertsLink(name: string, navTitle = '说明书') {
  return lookupLink(`${FOLDER}veterinaryDrugInnerSpecification`, name, navTitle)
}

export function productionLicenseLink({ isXkzh, xkzh }: DrugMaker, { navTitle }: { navTitle: string }) {
  return (
    isSet(isXkzh) && { route: `${FOLDER}veterinaryDrugEnterpriseLicense` as const, args: { xkzh, navTitle } }
  )
}

/** A maker's certificates, each with a link of its own. The back end answers their numbers joined by ",". */
export function gmpParts({ gmpZsh, isGmp }: DrugMaker) {
  return (gmpZsh ?? '').split(',').map((text) => ({
    text,
    to:
      isSet(isGmp) && text
        ? {
            route: `${FOLDER}veterinaryDrugEnterpriseGMPDetail` as const,
            args: { gmpZsh: text, navTitle: 'GMP证书详情' },
          }
        : undefined,
  }))
}

export const makerLinks = [
  linkToRegistry<DrugMaker>({
    flag: 'isPzwh',
    text: '批准文号',
    route: `${FOLDER}veterinaryDrugNo`,
    searchKeyFrom: 'qymc',
  }),
  linkToRegistry<DrugMaker>({
    flag: 'isSyjdcjjg',
    text: '生药抽检',
    route: `${FOLDER}crudeDrugSampling`,
    searchKeyFrom: 'qymc',
  }),
]
export const approvalLinks = [
  linkToRegistry<DrugApproval>({
    flag: 'isSybqsms',
    text: '兽药说明书',
    route: `${FOLDER}veterinaryDrugInnerSpecification`,
    searchKeyFrom: 'tym',
  }),
  linkToRegistry<DrugApproval>({
    flag: 'isSygjbz',
    text: '国家标准',
    route: `${FOLDER}veterinaryDrugStandard`,
    searchKeyFrom: 'tym',
  }),
  linkToRegistry<DrugApproval>({
    flag: 'isSyswzppqfgl',
    text: '批签发国产',
    route: `${FOLDER}veterinaryDrugInnerBiology`,
    searchKeyFrom: 'pzwh',
  }),
  linkToRegistry<DrugApproval>({
    flag: 'isHyjdcjjg',
    text: '化药抽检',
    route: `${FOLDER}chemicalDrugSampling`,
    searchKeyFrom: 'pzwh',
  }),
  linkToRegistry<DrugApproval>({
    flag: 'isSyjdcjjg',
    text: '生药抽检',
    route: `${FOLDER}crudeDrugSampling`,
    searchKeyFrom: 'pzwh',
  }),
]
export const linksFromImportedDrug = [
  linkToRegistry<ImportedDrug>({
    flag: 'isJksybqsms',
    text: '兽药说明书',
    route: `${FOLDER}veterinaryDrugInnerSpecification`,
    searchKeyFrom: 'symc',
  }),
  linkToRegistry<ImportedDrug>({
    flag: 'isJksyby',
    text: '批签发进口',
    route: `${FOLDER}veterinaryDrugOuterBiology`,
    searchKeyFrom: 'symc',
  }),
]
export const newDrugLinks = [
  linkToRegistry<NewDrug>({
    flag: 'isGnsybqsms',
    text: '兽药说明书',
    route: `${FOLDER}veterinaryDrugInnerSpecification`,
    searchKeyFrom: 'xsymc',
  }),
  linkToRegistry<NewDrug>({
    flag: 'isLcsysp',
    text: '临床试验',
    route: `${FOLDER}clinicalTrialInfo`,
    searchKeyFrom: 'xsymc',
  }),
]

/** A name as it can be compared: registries write brackets and blanks differently. */
const comparableName = (name: string) => name.replace(/\s/g, '').replaceAll('（', '(').replaceAll('）', ')')

/**
 * A maker's licence number, which is written into a case. Names are compared only if the search finds several makers;
 * if none has this name, the number is empty.
 */
export async function makerLicenseNumber({
  isMakerRegistered,
  name,
}: {
  isMakerRegistered: number
  name: string
}): Promise<Reply<string>> {
  if (!isSet(isMakerRegistered)) return { code: SUCCESS, data: '' }
  return mapReply(beastSyscqyApi.list({ current: 1, searchKey: name }), (makers) => {
    const sameName = makers.find((one) => comparableName(one.qymc) === comparableName(name))
    const maker = makers.length > 1 ? sameName : makers.at(0)
    return maker?.xkzh ?? ''
  })
}

interface DocumentField {
  label: string
  /** The title of the page that shows the document. */
  navTitle: string
}

/** The link to a stored document, on rows and details alike. */
export function documentField<R extends DrugDocument>({ label, navTitle }: DocumentField): Field<R> {
  return {
    label,
    value: 'fjm',
    copy: true,
    tapDoesNothingWithoutLink: true,
    empty: '-',
    link: (record) => !!record.newFileName && storedDocument({ navTitle, ...fileFieldsOf(record) }),
  }
}

function fileFieldsOf({ downloadPath, newFileName, sourceFileName }: DrugDocument) {
  return { downloadPath, newFileName, sourceFileName }
}

export const sampleLinks = {
  number: ({ isPzwh, cpwh }: DrugSample) => isSet(isPzwh) && approvalsLink(cpwh),
  product: ({ isSybqsms, cpmc }: DrugSample, { navTitle }: { navTitle?: string } = {}) =>
    isSet(isSybqsms) && insertsLink(cpmc, navTitle),
  maker: ({ isSyscqy: isMakerRegistered, bcscqy }: DrugSample) =>
    isSet(isMakerRegistered) && makersLink(bcscqy),
}
/** The result of a sample that hasn't passed. */
export const FAILED = '不合格'

/** The filters of a list of samples. `resultField` is the field that says whether a sample has passed. */
export const sampleFilters = ({ resultField }: { resultField: string }) => [
  { key: 'nd', title: '年度' },
  {
    key: 'jd',
    title: '季度',
    // A quarter is sent as its number, any other label as an empty text.
    send: (label: string) => ['第一季度', '第二季度', '第三季度', '第四季度'].indexOf(label) + 1 || '',
  },
  { key: resultField, title: '结果类型' },
]

/** The developers of a new drug, each with a link if the registry of makers knows it. */
export function developers({ yzdw, isSyscqy }: NewDrug) {
  // One flag for each developer, in the same order: 1 if the registry knows it.
  const flags = String(isSyscqy ?? '').split('、')
  return (yzdw ?? '').split('、').map((text, index) => ({
    text,
    // With an empty title the page keeps its usual one.
    to: flags[index] === '1' ? makersLink(text, '') : undefined,
  }))
}

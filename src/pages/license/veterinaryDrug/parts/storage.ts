import {
  enterpriseBackStorageProdApi,
  enterpriseInnerStorageLicenseApi,
  enterpriseInnerStorageProdApi,
  enterpriseOuterStorageLicenseApi,
  enterpriseOuterStorageProdApi,
  type StorageRecord,
  type StorageRecordApi,
} from '@/api/license/veterinary'
import { detailKind, listKind, MONTH, type Field, type LookupRoute } from '@/components/lookup/kinds'
import type { QuickInputSet } from '@/rules/quickInputSets'
import { dealersLink, insertsLink, makersLink } from './links'

/** A look-up of what makers or dealers of veterinary drugs put into their stores or took out. */
interface StorageKind {
  api: StorageRecordApi
  title: string
  /** The look-up whose chips for quick input are shown. */
  chipsFor: QuickInputSet
  detail: LookupRoute
  /** Makes the link from a record's enterprise to the registry of makers or dealers. */
  ownerLink: typeof dealersLink
  /** The fields that a detail page shows below those that all kinds have. */
  fields: Field<StorageRecord>[]
}

const commonFields = {
  spec: { label: '规格', value: 'gg' },
  made: { label: '生产日期', value: 'scrq' },
  ends: { label: '有效期', value: 'yxq' },
  // An amount of 0 tells the officer nothing, so it is shown as missing.
  amount: { label: '数量', value: ({ sl }) => (Number(sl) === 0 ? '' : sl) },
  keeper: { label: '操作员', value: 'czy' },
  checker: { label: '审核人', value: 'checker' },
  checked: { label: '审核日期', value: 'shrq' },
  codeUnit: { label: '最小代码单位', value: 'zxdmdw' },
} satisfies Record<string, Field<StorageRecord>>

const FOLDER = 'pages/license/veterinaryDrug/'

export const storageKinds = {
  makerStockIn: {
    api: enterpriseInnerStorageProdApi,
    title: '生产企业入库',
    chipsFor: 'makerStockIn',
    detail: `${FOLDER}enterpriseInnerStorageProdDetail`,
    ownerLink: makersLink,
    fields: [
      { label: '入库日期', value: 'rkrq' },
      commonFields.spec,
      commonFields.amount,
      commonFields.made,
      commonFields.ends,
      commonFields.codeUnit,
      { label: '最小包装单位', value: 'zzxbzdw' },
      { label: '最小贴码单位与最小包装单位比', value: 'zxtmdwyzxbzdw' },
      { label: '贴码包装比例', value: 'tmbzbl' },
      commonFields.keeper,
      commonFields.checker,
      commonFields.checked,
    ],
  },
  makerStockOut: {
    api: enterpriseOuterStorageProdApi,
    title: '生产企业出库',
    chipsFor: 'makerStockOut',
    detail: `${FOLDER}enterpriseOuterStorageProdDetail`,
    ownerLink: makersLink,
    fields: [
      { label: '收货单位', value: 'shdw' },
      { label: '出库日期', value: 'ckrq' },
      commonFields.spec,
      commonFields.made,
      commonFields.ends,
      commonFields.amount,
      commonFields.keeper,
      commonFields.checker,
      commonFields.checked,
    ],
  },
  makerStockReturned: {
    api: enterpriseBackStorageProdApi,
    title: '生产企业退库',
    chipsFor: 'makerStockReturned',
    detail: `${FOLDER}enterpriseBackStorageProdDetail`,
    ownerLink: makersLink,
    fields: [
      { label: '退库日期', value: 'tkrq' },
      commonFields.amount,
      commonFields.made,
      commonFields.ends,
      commonFields.codeUnit,
      commonFields.keeper,
      commonFields.checker,
    ],
  },
  dealerStockIn: {
    api: enterpriseInnerStorageLicenseApi,
    title: '经营企业入库',
    chipsFor: 'dealerStockIn',
    detail: `${FOLDER}enterpriseInnerStorageLicenseDetail`,
    ownerLink: dealersLink,
    fields: [
      commonFields.spec,
      commonFields.made,
      commonFields.ends,
      commonFields.amount,
      commonFields.keeper,
    ],
  },
  dealerStockOut: {
    api: enterpriseOuterStorageLicenseApi,
    title: '经营企业出库',
    chipsFor: 'dealerStockOut',
    detail: `${FOLDER}enterpriseOuterStorageLicenseDetail`,
    ownerLink: dealersLink,
    fields: [commonFields.spec, commonFields.made, commonFields.ends, commonFields.amount],
  },
} satisfies Record<string, StorageKind>

const uploaded: Field<StorageRecord> = { label: '上传时间', value: 'scsj', copy: true }

export function storageList({ api, title, chipsFor, detail, ownerLink }: StorageKind) {
  return listKind<StorageRecord>({
    title,
    placeholder: '企业名称/通用名/批号',
    id: 'id',
    list: api.list,
    suggest: api.thinkList,
    laterOrFiltered: api.conditionList,
    months: api.getMonthList,
    quickInput: { chipsFor },
    row: {
      title: { label: '企业名称', value: 'qymc', copy: true, link: ({ qymc }) => ownerLink(qymc) },
      lines: [
        { label: '通用名', value: 'tym', copy: true, cutToOneLine: true },
        { label: '批号', value: 'ph', copy: true, cutToOneLine: true, showIf: (record) => record.ph },
        uploaded,
      ],
    },
    // These registries are kept by month, so the detail page needs the month beside the id.
    detail: ({ id }, query) => ({ route: detail, args: { id, [MONTH]: String(query[MONTH] ?? '') } }),
  })
}

export function storageDetail({ api, title, ownerLink, fields }: StorageKind) {
  return detailKind<StorageRecord>({
    title: `${title}详情`,
    // `scsjStr` is the month, which the list adds to the address (`MONTH`).
    load: ({ id = '', scsjStr = '' }) => api.detail({ id, scsjStr }),
    fields: [
      { label: '企业名称', value: 'qymc', copy: true, link: ({ qymc }) => ownerLink(qymc) },
      { label: '通用名', value: 'tym', copy: true, link: ({ tym }) => insertsLink(tym) },
      { label: '批号', value: 'ph', copy: true },
      uploaded,
      ...fields,
    ],
  })
}

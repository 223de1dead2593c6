import type { SamplingVoucher } from '@/api/case/sampling'
import { samplingSentence } from '@/rules/samplingSentence'
import type { Paper } from './paper'
import { date, names, signatureLine } from './parts'

const columns = [
  ['产品名称', 3],
  ['登记证号', 3],
  ['生产单位', 3],
  ['规格', 2],
  ['生产日期/批号', 2],
  ['抽样基数', 1.5],
  ['抽样数量', 1.5],
] as const

export function samplingPaper(voucher: Partial<SamplingVoucher> & { seal?: string }): Paper {
  return {
    title: '抽样取证凭证',
    blocks: [
      { text: [voucher.companyName ?? ''], align: 'center' },
      {
        fields: [
          ['当事人', voucher.objectName ?? ''],
          ['抽样时间', date(voucher.time ?? '')],
          ['抽样地点', voucher.place ?? ''],
          ['执法人员', names(voucher.lawUserDTOList)],
        ],
      },
      { gap: 12 },
      { text: samplingSentence(voucher), indent: true },
      { gap: 8 },
      {
        columns: columns.map(([title, width]) => ({ title, width })),
        rows: (voucher.prodList ?? []).map((one) =>
          [one.name, one.productCode, one.company, one.spec, one.batch, one.sampleBaseNum, one.sampleNum].map(
            (text) => text ?? '',
          ),
        ),
      },
      { gap: 12 },
      ...(voucher.verify === 'yes' ? [{ text: '当事人确认：以上内容我已看过，情况属实。' }] : []),
      signatureLine('当事人', voucher.objectSign, voucher.objectSignTime),
      signatureLine('见证人', voucher.witnessSign, voucher.witnessSignTime),
      { gap: 12 },
      { closing: [voucher.companyName ?? '', date(voucher.time ?? '')], seal: voucher.seal },
    ],
  }
}

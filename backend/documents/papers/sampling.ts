import type { SampledProduct, SamplingVoucher } from '@/api/case/sampling'
import { samplingSentence } from '@/rules/samplingSentence'
import type { Paper } from './paper'
import {
  confirmationText,
  timeText,
  dateInGaps,
  blankRows,
  officersText,
  productColumns,
  signatureLine,
  tableBlock,
} from './parts'

export function samplingPaper(
  voucher: Partial<SamplingVoucher> & { seal?: string; sealTime?: string },
): Paper {
  return {
    organ: voucher.companyName ?? '',
    title: '抽样取证凭证',
    blocks: [
      // One block for all fields would put short ones beside each other, and the unit's printed form would have too
      // little room for them.
      { fields: [['当事人', voucher.objectName ?? '']] },
      { fields: [['抽样时间', timeText(voucher.time ?? '')]] },
      { fields: [['抽样地点', voucher.place ?? '']] },
      { fields: [['执法人员', officersText(voucher.lawUserDTOList)]] },
      { gap: 12 },
      { text: samplingSentence(voucher), indent: true },
      { gap: 8 },
      tableBlock<Partial<SampledProduct>>(voucher.prodList?.length ? voucher.prodList : blankRows, [
        ...productColumns,
        ['抽样基数', 1.4, 'sampleBaseNum'],
        ['抽样数量', 1.2, 'sampleNum'],
      ]),
      { gap: 12 },
      signatureLine('当事人', voucher.objectSign, {
        signedOn: voucher.objectSignTime,
        says: confirmationText(voucher),
      }),
      signatureLine('见证人', voucher.witnessSign, { signedOn: voucher.witnessSignTime }),
      { gap: 12 },
      {
        closing: [voucher.companyName ?? ''],
        // Until the paper is sealed, it bears the day of the sampling.
        date: dateInGaps((voucher.seal && voucher.sealTime) || voucher.time),
        seal: voucher.seal,
      },
    ],
  }
}

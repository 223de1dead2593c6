import type { DeliveryReceipt } from '@/api/case/delivery'
import type { Paper } from './paper'
import { timeText, officersText, signatureLine } from './parts'

export const deliveryPaper = (receipt: Partial<DeliveryReceipt>): Paper => ({
  organ: receipt.companyName ?? '',
  title: '送达回证',
  blocks: [
    {
      fields: [
        ['送达文书名称及文号', receipt.deliveryWritName ?? ''],
        ['受送达人', receipt.receiveName ?? ''],
        ['送达时间', timeText(receipt.deliveryTime ?? '')],
        ['送达地点', receipt.deliveryAddress ?? ''],
        ['送达方式', receipt.deliveryType ?? ''],
        ['送达人', officersText(receipt.deliveryUserList)],
        ['收件人与受送达人的关系', receipt.receiverRelation ?? ''],
        ['备注', receipt.remark ?? ''],
      ],
    },
    { gap: 12 },
    signatureLine('收件人', receipt.receiverSign),
    { label: '送达人签名：' },
  ],
})

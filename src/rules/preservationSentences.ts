import { pronounByName } from './checkObject'
import { goodsListTitles } from './goods'
import { box, gap, wideGap, type Sentence } from './sentence'

interface Notice {
  objectName?: string
  /** How the party is addressed: 你, 你单位, or 你（单位） while the party isn't known. */
  enterpriseNatureStr?: string
  caseName?: string
  prodAddress?: string
  gpGoodsList?: { name: string; num: string }[]
  /** Where the things are kept: 1 where they are, 2 elsewhere, 0 not yet said, as on an empty form. */
  saveType?: number
  saveAddress?: string
}

/** The words of a notice that registers things as evidence: which things, where they are kept, and for how long. */
export function preservationSentences(notice: Notice): Sentence[] {
  const you = notice.enterpriseNatureStr || pronounByName(notice.objectName)
  const elsewhere = Number(notice.saveType) === 2
  // Only the empty form has the number 0, so that neither box is ticked. A notice without `saveType` leaves the things
  // where they are.
  const here = !elsewhere && notice.saveType !== 0
  return [
    [
      `因${you}涉嫌`,
      gap('caseName', notice.caseName),
      `本机关依照《中华人民共和国行政处罚法》第五十六条、《农业行政处罚程序规定》第四十二条的规定，对${you}在`,
      wideGap('prodAddress', notice.prodAddress),
      '的下列物品（详见',
      gap('gpGoodsList', goodsListTitles(notice.gpGoodsList)),
      '）采取先行登记保存措施。',
    ],
    [
      box('here', here, '就地存放于'),
      wideGap('thisSaveAddress', here ? notice.prodAddress : ''),
      `。登记保存期间，${you}或者有关人员不得使用、销售、转移、损毁、销毁证据。`,
    ],
    [
      box('elsewhere', elsewhere, '异地保存于'),
      wideGap('saveAddress', elsewhere ? notice.saveAddress : ''),
      '。',
    ],
    '本机关将在7个工作日内对先行登记保存的证据依法作出处理决定。逾期未作出处理决定的，先行登记保存措施自动解除。',
  ]
}

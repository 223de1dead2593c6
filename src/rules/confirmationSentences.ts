import { gap, type Sentence } from './sentence'

interface Notice {
  findTime?: string
  findAddress?: string
  confirTime?: string
}

/** What was found where, before the products, and what the producer is asked, behind them. */
export const confirmationSentences = (notice: Notice): [found: Sentence, asked: Sentence] => [
  [
    '本机关',
    gap('findTime', notice.findTime),
    '在',
    gap('findAddress', notice.findAddress),
    '发现标称为你单位生产的产品，基本情况如下：',
  ],
  [
    '请你单位于',
    gap('confirTime', notice.confirTime),
    '前确认上述产品是否为你单位生产。若非你单位生产，请书面说明理由并提供相关证明材料。逾期未回复的，视上述产品为你单位生产。',
  ],
]

import { gap, type Sentence } from './sentence'

interface Notice {
  findTime?: string
  findAddress?: string
  confirTime?: string
}

/**
 * The words of a notice that asks a producer whether products are his: what was found where, which stands above the
 * list of the products, and what he is asked, which stands below it.
 */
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

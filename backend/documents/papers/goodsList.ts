import type { GoodsList } from '@/api/case/goodsList'
import { goodsListName, THINGS } from '@/rules/goods'
import type { Paper } from './paper'
import { officersText, productColumns, signatureLine, tableBlock } from './parts'

export function goodsListPaper(list: Partial<GoodsList>): Paper {
  const isOfThings = Number(list.type) === THINGS
  const rows = (list.gpGoodsDetailList ?? []).map((one, i) => ({ ...one, row: i + 1 }))
  return {
    title: goodsListName(list.type),
    number: `文书编号：${list.num ?? ''}`,
    // Eight columns need small type, so that no number breaks into two lines.
    ...(isOfThings && { look: 'dense' }),
    blocks: [
      { fields: [['执法人员', officersText(list.gpGoodsLawUserList)]] },
      { gap: 12 },
      tableBlock<(typeof rows)[number]>(rows, [
        ['序号', 1, 'row'],
        ...(isOfThings
          ? productColumns
          : ([
              ['名称/场所', 3, 'name'],
              ['规格（型号）/场所地址', 3, 'spec'],
            ] as const)),
        ['单位', 1, 'unit'],
        ['数量', 1, 'number'],
        ['备注', 1.5, 'remark'],
      ]),
      { gap: 12 },
      signatureLine('当事人', list.litigantSign),
      signatureLine('见证人', list.witnessSign),
      // The record holds no signatures of officers. They sign the printed paper.
      { label: '执法人员签名：' },
    ],
  }
}

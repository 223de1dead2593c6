import type { GoodsList } from '@/api/case/goodsList'
import { goodsListName } from '@/rules/goods'
import type { Paper } from './paper'
import { names, signatureLine, table } from './parts'

const THINGS = 3

export function goodsListPaper(list: Partial<GoodsList>): Paper {
  const things = Number(list.type) === THINGS
  const rows = (list.gpGoodsDetailList ?? []).map((one, i) => ({ ...one, row: i + 1 }))
  return {
    title: goodsListName(list.type),
    number: `文书编号：${list.num ?? ''}`,
    blocks: [
      { fields: [['执法人员', names(list.gpGoodsLawUserList)]] },
      { gap: 12 },
      table(rows, [
        ['序号', 1, 'row'],
        [things ? '名称' : '名称/场所', 3, 'name'],
        [things ? '规格' : '规格（型号）/场所地址', 3, 'spec'],
        ...(things
          ? ([
              ['生产单位', 3, 'company'],
              ['生产日期/批号', 2, 'batch'],
            ] as const)
          : []),
        ['单位', 1, 'unit'],
        ['数量', 1, 'number'],
        ['备注', 2, 'remark'],
      ]),
      { gap: 12 },
      signatureLine('当事人', list.litigantSign),
      signatureLine('见证人', list.witnessSign),
      { text: ['执法人员签名：'] },
    ],
  }
}

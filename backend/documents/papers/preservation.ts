/*
 * Turns a preservation notice into the description of its paper, drawing nothing itself. The
 * notice's sentences come first, then the table of goods, the contacts, the annexes and the
 * closing. One product list feeds both the sentences and the table, so the two agree.
 */
import type { PreservationNotice } from '@/api/case/preservation'
import { preservationNumber } from '@/rules/caseNumber'
import { preservationSentences } from '@/rules/preservationSentences'
import type { Paper } from './paper'
import {
  addressee,
  annexBlocks,
  contactBlocks,
  productColumns,
  sealedClosing,
  tableBlock,
  withGoodsNamed,
} from './parts'

export function preservationPaper(
  notice: Partial<PreservationNotice> & { seal?: string; sealTime?: string },
): Paper {
  // These defaults replace only undefined, so a `prodList` of null would fail at `.length` below.
  // An empty list leaves out the table together with the gap above it.
  const { companyName = '', objectName, prodList = [], casenoFifth: yearOfNumber } = notice
  return {
    organ: companyName,
    title: '证据先行登记保存通知书',
    number: preservationNumber(notice),
    blocks: [
      { text: [addressee(objectName), '：'] },
      // The sentences name the goods by their lists or, without lists, by the table below.
      ...withGoodsNamed(preservationSentences(notice), {
        gapName: 'gpGoodsList',
        lists: notice.gpGoodsList,
        products: prodList,
      }).map((text) => ({ text, indent: true })),
      ...(prodList.length
        ? [{ gap: 8 }, tableBlock(prodList, [...productColumns, ['数量', 1.5, 'number']])]
        : []),
      ...contactBlocks(notice, { withAddress: true }),
      ...annexBlocks(notice.gpGoodsList),
      { gap: 20 },
      sealedClosing(companyName, notice, { yearUntilSealed: yearOfNumber }),
    ],
  }
}

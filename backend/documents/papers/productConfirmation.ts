/*
 * Describes the paper that asks for a product to be confirmed. The rules supply two sentences, and
 * the table of products stands between them. Contacts, the party's signature line and a closing
 * without a seal follow.
 */
import type { ConfirmationNotice } from '@/api/case/productConfirmation'
import { confirmationSentences } from '@/rules/confirmationSentences'
import type { Paper } from './paper'
import {
  addressee,
  contactBlocks,
  timeText,
  blankRows,
  productColumns,
  signatureLine,
  tableBlock,
} from './parts'

export function productConfirmationPaper(
  notice: Partial<ConfirmationNotice> & { createTime?: string },
): Paper {
  // The formatted times must come after the spread, or the raw ones would overwrite them.
  const [findingSentence, requestSentence] = confirmationSentences({
    ...notice,
    findTime: timeText(notice.findTime ?? ''),
    confirTime: timeText(notice.confirTime ?? ''),
  })
  // A missing or empty product list gives blank rows, so the table always stays. `createTime`
  // keeps its first ten characters: 2026-03-01 09:30 becomes 2026-03-01.
  return {
    organ: notice.officeName ?? '',
    title: '产品确认通知书',
    blocks: [
      { text: [addressee(notice.companyName), '：'] },
      { text: findingSentence, indent: true },
      { gap: 8 },
      tableBlock(notice.prodList?.length ? notice.prodList : blankRows, productColumns),
      { gap: 8 },
      { text: requestSentence, indent: true },
      ...contactBlocks({ linkMan: notice.linkman, linkPhone: notice.linkPhone }),
      { gap: 12 },
      signatureLine('当事人', notice.sign),
      { gap: 12 },
      { closing: [notice.officeName ?? '', timeText(notice.createTime?.slice(0, 10) ?? '')] },
    ],
  }
}

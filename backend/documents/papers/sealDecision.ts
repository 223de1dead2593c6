/*
 * Describes the paper of a sealing decision, whose title depends on the decision's type. The
 * sentences and the table draw on the same list of things, but only the table needs them converted
 * by `asProduct`, because its shared columns read the field names of a product. Contacts, annexes
 * and the closing follow.
 */
import type { SealDecision, SealedProduct } from '@/api/case/sealDecision'
import { decisionNumber } from '@/rules/caseNumber'
import { sealSentences, sealWords } from '@/rules/sealSentences'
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

/** Sealed things have some fields of a product under other names. */
const asProduct = (thing: Partial<SealedProduct>) => ({
  ...thing,
  company: thing.prodBusiUnit,
  spec: thing.specification,
  batch: thing.manufactureBatch,
})

export function sealDecisionPaper(
  decision: Partial<SealDecision> & { seal?: string; sealTime?: string },
): Paper {
  // Only undefined gets these defaults. With no things listed, the table and its gap are both left
  // out.
  const { officeName = '', litigantName, prodList = [] } = decision
  // `decision.files` goes to the sentences and to the annexes alike, so change both together.
  // Without a `caseNo`, the closing gets an undefined year.
  return {
    organ: officeName,
    title: `${sealWords(decision.type).act}决定书`,
    number: decisionNumber(decision.caseNo),
    blocks: [
      { text: ['当事人：', addressee(litigantName)] },
      // The sentences name the goods by their lists or, without lists, by the table below.
      ...withGoodsNamed(sealSentences(decision), {
        gapName: 'files',
        lists: decision.files,
        products: prodList,
      }).map((text) => ({ text, indent: true })),
      ...(prodList.length
        ? [{ gap: 8 }, tableBlock(prodList.map(asProduct), [...productColumns, ['数量', 1.5, 'count']])]
        : []),
      ...contactBlocks(decision, { withAddress: true }),
      ...annexBlocks(decision.files),
      { gap: 20 },
      sealedClosing(officeName, decision, { yearUntilSealed: decision.caseNo?.year }),
    ],
  }
}

import type { SealDecision } from '@/api/case/sealDecision'
import { decisionNumber } from '@/rules/caseNumber'
import { sealSentences, sealWords } from '@/rules/sealSentences'
import type { Paper } from './paper'
import { annexes, contact, sealed, table } from './parts'

export function sealDecisionPaper(
  decision: Partial<SealDecision> & { seal?: string; sealTime?: string },
): Paper {
  const { officeName = '', litigantName, prodList = [] } = decision
  return {
    title: `${sealWords(decision.type).act}决定书`,
    number: decisionNumber(decision.caseNo),
    blocks: [
      { text: [`当事人：${litigantName || '　　　　'}`] },
      ...sealSentences(decision).map((text) => ({ text, indent: true })),
      ...(prodList.length
        ? [
            { gap: 8 },
            table(prodList, [
              ['财物名称', 3, 'name'],
              ['登记证号', 3, 'productCode'],
              ['生产单位', 3, 'prodBusiUnit'],
              ['规格', 2, 'specification'],
              ['生产日期/批号', 2, 'manufactureBatch'],
              ['数量', 1.5, 'count'],
            ]),
          ]
        : []),
      ...contact(decision),
      ...annexes(decision.files),
      { gap: 20 },
      sealed(officeName, decision, decision.caseNo?.year),
    ],
  }
}

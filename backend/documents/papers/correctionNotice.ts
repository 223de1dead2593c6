import type { CorrectionNotice } from '@/api/inspection/notices'
import { partyName } from '@/rules/checkObject'
import { correctionSentences } from '@/rules/correctionSentence'
import type { Paper } from './paper'
import { addressee } from './parts'

type Party = Parameters<typeof partyName>[0]

export function correctionNoticePaper(
  notice: CorrectionNotice,
  party: Party | undefined,
  office: string,
): Paper {
  // If the officer has left an optional part of the sentence empty, the paper leaves it out or shows "/" there. A form
  // on the screen shows a line to write on.
  const onPaper = true
  const [order, appeal] = correctionSentences(notice, party?.enterpriseNature, onPaper)
  return {
    organ: office,
    title: '责令改正通知书',
    blocks: [
      { text: [addressee(party && partyName(party)), '：'] },
      { text: order, indent: true },
      { text: appeal, indent: true },
      { gap: 20 },
      { closing: [office, notice.noticeDate] },
      { gap: 20 },
      {
        fields: [
          ['联系人', notice.linkPerson],
          ['联系电话', notice.linkMobile],
          ['联系地址', notice.linkAddress],
        ],
      },
      { gap: 12 },
      { label: '当事人签收：' },
    ],
  }
}

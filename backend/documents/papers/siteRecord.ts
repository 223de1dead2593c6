import type { SealRecord } from '@/api/case/sealRecord'
import type { RecordOnSite, SiteRecord } from '@/api/case/siteRecord'
import { recordWords } from '@/rules/recordWords'
import type { Paper } from './paper'
import {
  confirmationText,
  staysWithText,
  officersText,
  periodText,
  personFields,
  signatureLine,
} from './parts'

/**
 * `text` is what the officer wrote. The party learnt it in the way that `howPartyLearnt` says. `act` and `officerAct`
 * begin labels: 检查时间 and 检查人员 for an inspection, but 时间 and 执法人员 for a sealing.
 */
function recordPaper(
  record: Partial<RecordOnSite>,
  { title, situation, act, officerAct }: ReturnType<typeof recordWords>,
  text: string | undefined,
  howPartyLearnt: string,
): Paper {
  return {
    organ: record.officeName ?? '',
    title,
    blocks: [
      {
        fields: [
          [`${act}时间`, periodText(record)],
          [`${act}地点`, record.place ?? ''],
          [`${officerAct}机关`, record.lawUnit ?? ''],
          ['当事人', record.litigantName ?? ''],
          ...personFields(record),
          [`${officerAct}人员`, officersText(record.lawUserDTOList)],
          ['记录人', officersText(record.noteUser && [record.noteUser])],
        ],
      },
      { gap: 12 },
      { text: `${situation}：`, ...staysWithText },
      { text: text ?? '', indent: true },
      { gap: 8 },
      { text: `以上笔录记载情况，${howPartyLearnt}。` },
      { gap: 12 },
      signatureLine('当事人', record.litigantSign, {
        signedOn: record.litigantSignDate,
        says: confirmationText(record),
      }),
      signatureLine('见证人', record.witnessSign, { signedOn: record.witnessSignDate }),
      { label: `${officerAct}人员签名：` },
      { label: '记录人签名：' },
    ],
  }
}

/** The `confirmWay` of a record that was read out to the party. */
const READ_OUT = 2

export const siteRecordPaper = (record: Partial<SiteRecord>) =>
  recordPaper(
    record,
    recordWords('siteRecord', record.type),
    record.siteRecord,
    record.confirmWay === READ_OUT ? '已向当事人宣读' : '已交当事人核对',
  )

export const sealRecordPaper = (record: Partial<SealRecord>) =>
  recordPaper(
    record,
    recordWords('sealRecord', record.type),
    record.sealRecord,
    // The record of a sealing doesn't store how the party learnt it, so its paper names both ways.
    '已交当事人核对/已向当事人宣读',
  )

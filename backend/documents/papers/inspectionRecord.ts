import type { LawPerson } from '@/api/case/investigation'
import type { ItemAnswer } from '@/api/inspection/siteCheck'
import { inspectionNumberText } from '@/rules/caseNumber'
import { partyAddress, partyCreditCode, partyMobile, partyName, responsiblePerson } from '@/rules/checkObject'
import type { Paper } from './paper'
import { timeText, staysWithText, officersText, staysWithPhoto } from './parts'

type Party = Parameters<typeof partyName>[0]

interface CheckedItem extends ItemAnswer {
  name: string
}

export interface InspectionFacts {
  title: string
  caseno: string
  officeName: string
  inspTime: string
  address: string
  party?: Party
  officers: LawPerson[]
  inspDesc: string
  inspResult: string
  inspOpinion: string
  remark: string
  itemsOfParty: CheckedItem[]
  products: { name: string; about: string; items: CheckedItem[] }[]
  photos: { picture: string; caption: string }[]
  /** Whether the signer is asked if he agrees. Regional forms don't ask. */
  asksOpinion: boolean
}

/** The signature of the inspected party, with its opinion about the record. */
export interface Signing {
  sign: string
  personOpinion: string
  signTime: string
  /** The record as it was signed. */
  words?: Paper
}

/**
 * For the heading of a table. If the page has less room than this below the heading, in points, the heading goes to the
 * next page together with the table.
 */
const staysWithTable = { above: 90 }

function findingText({ isChecked, isIllegal }: ItemAnswer) {
  if (isIllegal === '1') return '存在违法行为'
  return isChecked === '1' ? '未发现违法行为' : '未检查'
}

const table = (items: CheckedItem[]): Paper['blocks'][number] => ({
  columns: [
    { title: '序号', width: 1 },
    { title: '检查项目', width: 7 },
    { title: '检查情况', width: 3 },
  ],
  rows: items.map((item, i) => [String(i + 1), item.name, findingText(item)]),
})

const section = (title: string, text: string): Paper['blocks'] =>
  text ? [{ gap: 8 }, { text: title, ...staysWithText }, { text, indent: true }] : []

export function inspectionRecordPaper(facts: InspectionFacts, signing?: Signing): Paper {
  const { party } = facts
  // Whoever was asked and signed without an opinion has no objection.
  const opinion = signing?.personOpinion || (facts.asksOpinion && '无意见')
  return {
    title: facts.title,
    number: inspectionNumberText(facts.caseno),
    blocks: [
      {
        fields: [
          ['检查机关', facts.officeName],
          ['检查时间', timeText(facts.inspTime)],
          ['检查对象', party ? partyName(party) : ''],
          ['负责人', party ? responsiblePerson(party) : ''],
          ['联系电话', party ? partyMobile(party) : ''],
          ['信用代码', party ? partyCreditCode(party) : ''],
          ['住址', party ? partyAddress(party) : ''],
          ['检查地址', facts.address],
          ['检查人员', officersText(facts.officers)],
        ],
      },
      ...section('检查内容：', facts.inspDesc),
      ...section('检查结果：', facts.inspResult),
      ...section('检查意见：', facts.inspOpinion),
      ...section('备注：', facts.remark),
      ...(facts.itemsOfParty.length
        ? [{ gap: 12 }, { text: '主体检查：', ...staysWithTable }, table(facts.itemsOfParty)]
        : []),
      ...facts.products.flatMap(({ name, about, items }): Paper['blocks'] => [
        { gap: 12 },
        { text: `产品检查：${name}${about && `（${about}）`}`, ...staysWithTable },
        ...(items.length ? [table(items)] : []),
      ]),
      ...(facts.photos.length
        ? [{ gap: 12 }, { text: '拍照记录：', ...staysWithPhoto }, { photos: facts.photos }]
        : []),
      { gap: 16 },
      {
        label: '被检查人签名：',
        ...(signing?.sign && opinion && { says: `被检查人意见：${opinion}` }),
        signatures: signing?.sign ? [signing.sign] : [],
        date: signing?.sign ? timeText(signing.signTime) : '',
      },
      { label: '检查人员签名：' },
    ],
  }
}

import { partyName } from './checkObject'

/** What a fine on the spot is made of where it is written item by item, and how far it has come. */

interface Written {
  caseNo: string
  personList: { userName: string }[]
  gpOnsiteObject?: Parameters<typeof partyName>[0]
  lawEhaviorId: string
  lawEhaviorName: string
  illegalDesc: string
  clauseBasis: string
  informMatter: string
  punishLocation: string
  litigantSign: string
}

interface PenaltyItem {
  label: string
  /** What stands there, or what is to do. */
  text: string
  filled: boolean
  /** Going on from item to item passes it over. */
  done: boolean
}

const labels = [
  ['案号', '请维护案号'],
  ['执法人员', '请选择执法人员'],
  ['当事人', '请选择当事人'],
  ['违法行为', '请选择违法行为'],
  ['违法事实', '请输入违法事实'],
  ['处罚依据及内容', '请输入处罚依据及内容'],
  ['告知事项', '请输入告知事项'],
  ['处罚地点', '请输入处罚地点'],
  ['当场行政处罚决定书', '请签字确认'],
]
const OFFICERS = 1
export const PAPER_INDEX = 8

export function penaltyItems(record?: Written): PenaltyItem[] {
  const party = record?.gpOnsiteObject
  const texts = record
    ? [
        record.caseNo,
        record.personList.map((one) => one.userName).join(','),
        party && partyName(party),
        record.lawEhaviorId && record.lawEhaviorName,
        record.illegalDesc,
        record.clauseBasis,
        record.informMatter,
        record.punishLocation,
        record.litigantSign && '已签字确认',
      ]
    : []
  return labels.map(([label, empty], at) => {
    // One officer alone decides nothing.
    const filled = !!texts[at] && (at !== OFFICERS || record!.personList.length > 1)
    return { label, text: texts[at] || empty, filled, done: at !== PAPER_INDEX && filled }
  })
}

/** The paper is never done: there the officer ends. */
export const nextItemIndex = (items: Pick<PenaltyItem, 'done'>[], from: number) =>
  items.findIndex((item, at) => at > from && !item.done)

import { partyName } from './checkObject'

/** The list of items by which the older form of a fine on the spot is filled in, and which of them are filled. */

/** The fields of a fine on the spot that the items show. */
interface PenaltyRecord {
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
  /** What is filled in, or what the officer has to do. */
  text: string
  filled: boolean
  /** The button "下一项" (the next item) passes over this one. */
  passedOver: boolean
}

interface ItemKind {
  label: string
  /** What the officer has to do as long as the item is empty. */
  toDo: string
  textOf: (record: PenaltyRecord) => string | undefined
}

const itemKinds: ItemKind[] = [
  { label: '案号', toDo: '请维护案号', textOf: (record) => record.caseNo },
  {
    label: '执法人员',
    toDo: '请选择执法人员',
    textOf: (record) => record.personList.map((one) => one.userName).join(','),
  },
  {
    label: '当事人',
    toDo: '请选择当事人',
    textOf: ({ gpOnsiteObject: party }) => party && partyName(party),
  },
  {
    label: '违法行为',
    toDo: '请选择违法行为',
    textOf: (record) => record.lawEhaviorId && record.lawEhaviorName,
  },
  { label: '违法事实', toDo: '请输入违法事实', textOf: (record) => record.illegalDesc },
  { label: '处罚依据及内容', toDo: '请输入处罚依据及内容', textOf: (record) => record.clauseBasis },
  { label: '告知事项', toDo: '请输入告知事项', textOf: (record) => record.informMatter },
  { label: '处罚地点', toDo: '请输入处罚地点', textOf: (record) => record.punishLocation },
  {
    label: '当场行政处罚决定书',
    toDo: '请签字确认',
    textOf: (record) => record.litigantSign && '已签字确认',
  },
]
/** The places of these two items in `itemKinds`. */
const OFFICERS_INDEX = 1
export const PAPER_INDEX = itemKinds.length - 1

export function penaltyItems(record?: PenaltyRecord): PenaltyItem[] {
  const hasTwoOfficers = !!record && record.personList.length > 1
  return itemKinds.map(({ label, toDo, textOf }, index) => {
    const text = record && textOf(record)
    // A fine takes two officers: the name of one alone is shown, but the item isn't filled.
    const filled = !!text && (index !== OFFICERS_INDEX || hasTwoOfficers)
    // "下一项" always leads to the paper in the end, even if that is signed.
    const passedOver = filled && index !== PAPER_INDEX
    return { label, text: text || toDo, filled, passedOver }
  })
}

/** The index of the item to which "下一项" leads from the item `from`. */
export const nextItemIndex = (items: Pick<PenaltyItem, 'passedOver'>[], from: number) =>
  items.findIndex((item, index) => index > from && !item.passedOver)

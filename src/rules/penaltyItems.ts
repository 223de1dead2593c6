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

interface ItemKind {
  label: string
  /** What the officer has to do as long as the item is empty. */
  toDo: string
  textOf: (record: PenaltyRecord) => string | undefined
}

/** The items in their order. */
const itemKinds = {
  number: { label: '案号', toDo: '请维护案号', textOf: (record) => record.caseNo },
  officers: {
    label: '执法人员',
    toDo: '请选择执法人员',
    textOf: (record) => record.personList.map((one) => one.userName).join(','),
  },
  party: {
    label: '当事人',
    toDo: '请选择当事人',
    textOf: ({ gpOnsiteObject: party }) => party && partyName(party),
  },
  act: {
    label: '违法行为',
    toDo: '请选择违法行为',
    textOf: (record) => record.lawEhaviorId && record.lawEhaviorName,
  },
  facts: { label: '违法事实', toDo: '请输入违法事实', textOf: (record) => record.illegalDesc },
  penalty: { label: '处罚依据及内容', toDo: '请输入处罚依据及内容', textOf: (record) => record.clauseBasis },
  notice: { label: '告知事项', toDo: '请输入告知事项', textOf: (record) => record.informMatter },
  place: { label: '处罚地点', toDo: '请输入处罚地点', textOf: (record) => record.punishLocation },
  paper: {
    label: '当场行政处罚决定书',
    toDo: '请签字确认',
    textOf: (record) => record.litigantSign && '已签字确认',
  },
} satisfies Record<string, ItemKind>

export type ItemName = keyof typeof itemKinds

interface PenaltyItem {
  name: ItemName
  label: string
  /** What is filled in, or what the officer has to do. */
  text: string
  filled: boolean
}

export function penaltyItems(record?: PenaltyRecord): PenaltyItem[] {
  const hasTwoOfficers = !!record && record.personList.length > 1
  return Object.entries(itemKinds).map(([key, { label, toDo, textOf }]) => {
    const name = key as ItemName
    const text = record && textOf(record)
    // A fine takes two officers: the name of one alone is shown, but the item isn't filled.
    const filled = !!text && (name !== 'officers' || hasTwoOfficers)
    return { name, label, text: text || toDo, filled }
  })
}

/** The item to which "下一项" (the next item) leads: the next empty one, or else the paper, even if that is signed. */
export function nextItem(items: Pick<PenaltyItem, 'name' | 'filled'>[], from: ItemName): ItemName {
  const later = items.slice(items.findIndex(({ name }) => name === from) + 1)
  return later.find((item) => !item.filled)?.name ?? 'paper'
}

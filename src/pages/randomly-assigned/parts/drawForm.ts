import type { LawType } from '@/api/lawType'
import { DIRECTIONAL, type DrawArea, type DrawTask, type LoadedDrawTask } from '@/api/randomDraw'
import { CUSTOM_INTERVAL, intervalOptions } from '@/rules/drawInterval'

/** How many percent of each type of enterprise are drawn, as typed; empty where nothing was typed. */
export interface KindShares {
  productRatio: string
  businessRatio: string
  otherRatio: string
}
/** The same for objects on the black and the red list. */
export interface ListedShares {
  blackRatio: string
  redRatio: string
}
/** Objects that were inspected within this time aren't drawn. `interval` has days only for `CUSTOM_INTERVAL`. */
export interface Interval {
  intervalType: string
  interval: string
}

/** A group of inspectors with areas of its own, in a directional draw. */
export interface AreaGroup {
  /** Made by the form for a new group; the back end gives a stored group its own id. */
  id: string
  /** Missing until the officer has chosen areas. */
  areas?: DrawArea[]
  personsNumber: string
}

/** Fields that the form holds just as the task does. */
type SameField = 'planName' | 'planDesc' | 'urgentDegree' | 'planBeginTime' | 'planEndTime' | 'isInclude'
/** A task as its form holds it. Drafts on phones are stored under these names. */
export interface DrawForm extends Pick<DrawTask, SameField | 'id' | 'type' | 'status'> {
  supervises: LawType[]
  kinds: KindShares
  intervalObj: Interval
  listed: ListedShares
  /** Only for a directional draw. Any other draw has `groupAmount` groups of `personAmount` inspectors each. */
  groups: AreaGroup[]
  groupAmount: string
  personAmount: string
}

export const newGroup = (): AreaGroup => ({ id: String(Date.now()), personsNumber: '' })

/** The code of 常规 in `urgencies`. */
const NOT_URGENT = '1'
/** The code of an interval of 30 days. */
const THIRTY_DAYS = '1'

export const emptyForm = (type = DIRECTIONAL): DrawForm => ({
  type,
  planName: '',
  planDesc: '',
  urgentDegree: NOT_URGENT,
  planBeginTime: '',
  planEndTime: '',
  supervises: [],
  kinds: { productRatio: '', businessRatio: '', otherRatio: '' },
  intervalObj: { intervalType: THIRTY_DAYS, interval: '' },
  listed: { blackRatio: '', redRatio: '' },
  // Inspectors of subordinate units aren't drawn.
  isInclude: '0',
  groups: [{ id: 'init', personsNumber: '' }],
  groupAmount: '',
  personAmount: '',
})

/** Turns typed percent into the fraction that is sent: "12" into "0.12". */
const fractionFromPercent = (percent: string) =>
  percent ? (Math.round(Number(percent)) / 100).toFixed(2) : undefined

/** Turns a stored fraction into percent: "0.12" into "12". One that was never set may come as a bare "0". */
const percentFromFraction = (fraction = '') =>
  fraction && fraction !== '0' ? String(Math.round(Number(fraction) * 100)) : ''

type FilterFields = Pick<DrawForm, 'supervises' | 'kinds' | 'intervalObj' | 'listed'>
/** Which objects may be drawn, as the back end takes it. */
export const filterOf = ({ supervises, kinds, intervalObj, listed }: FilterFields) => ({
  supervisesType: supervises.map((type) => type.code).join(','),
  productRatio: fractionFromPercent(kinds.productRatio),
  businessRatio: fractionFromPercent(kinds.businessRatio),
  otherRatio: fractionFromPercent(kinds.otherRatio),
  redRatio: fractionFromPercent(listed.redRatio),
  blackRatio: fractionFromPercent(listed.blackRatio),
  ...intervalObj,
})

export const joinedIds = (areas: DrawArea[] = []) => areas.map((area) => area.id).join(',')

export const checkObjectTotal = (areas: DrawArea[]) =>
  areas.reduce((sum, area) => sum + (area.checkObjectCount ?? 0), 0)

/** The groups of a directional draw as they are sent. */
const groupsWithAreas = (groups: AreaGroup[]) =>
  groups.map(({ areas = [], ...group }, index) => ({
    ...group,
    groupName: `第${index + 1}组`,
    areas: joinedIds(areas),
    objectsNumber: checkObjectTotal(areas),
  }))

/** The groups of a non-directional draw as they are sent: all have the same size. */
const groupsOfSameSize = (groupAmount: string, personsNumber: string) =>
  Array.from({ length: Number(groupAmount) }, () => ({ personsNumber }))

/** The task as it is sent. Fields of a stored task that the form doesn't show are sent back as they came. */
export function taskOf(form: DrawForm): DrawTask {
  // What is taken out here is sent in another shape, as the filter and the groups.
  const { supervises, kinds, intervalObj, listed, groups, groupAmount, personAmount, ...sameFields } = form
  return {
    ...sameFields,
    ...filterOf({ supervises, kinds, intervalObj, listed }),
    groups: form.type === DIRECTIONAL ? groupsWithAreas(groups) : groupsOfSameSize(groupAmount, personAmount),
  }
}

/** A stored task as its form holds it: the reverse of `taskOf`. */
export function formOf({ lawTypeList, groups, ...record }: LoadedDrawTask): DrawForm {
  return {
    ...record,
    planBeginTime: record.planBeginTime.slice(0, 10),
    planEndTime: record.planEndTime.slice(0, 10),
    supervises: lawTypeList,
    kinds: {
      productRatio: percentFromFraction(record.productRatio),
      businessRatio: percentFromFraction(record.businessRatio),
      otherRatio: percentFromFraction(record.otherRatio),
    },
    intervalObj: { intervalType: record.intervalType, interval: record.interval ?? '' },
    listed: {
      blackRatio: percentFromFraction(record.blackRatio),
      redRatio: percentFromFraction(record.redRatio),
    },
    groups: groups.map(({ id = '', areaVOS, ...group }) => ({ ...group, id, areas: areaVOS })),
    groupAmount: String(groups.length),
    personAmount: groups[0]?.personsNumber ?? '',
  }
}

/**
 * The first error in the groups of a directional draw, or an empty text. If a group has no inspectors, the officer
 * reads just the name of the field for their number.
 */
export function groupError(groups: AreaGroup[], officerCount = Infinity) {
  if (groups.every((group) => !group.areas && !group.personsNumber)) return '请添加分组详情'
  for (const [index, { areas = [], personsNumber }] of groups.entries()) {
    if (!(Number(personsNumber) > 0)) return `第${index + 1}组检查人员数`
    if (!checkObjectTotal(areas)) return `第${index + 1}组检查对象数不能为0`
  }
  const inspectorCount = groups.reduce((sum, group) => sum + Number(group.personsNumber), 0)
  return inspectorCount > officerCount ? '超过执法人员最大数量' : ''
}

const shareNames = {
  productRatio: '生产',
  businessRatio: '经营',
  otherRatio: '其他',
  blackRatio: '黑榜',
  redRatio: '红榜',
}

/** The shares that are set, as the form shows them: "生产:10%；经营:20%". */
export const sharesText = (shares: KindShares | ListedShares) =>
  Object.entries(shares)
    .filter(([, share]) => share)
    .map(([key, share]) => `${shareNames[key as keyof typeof shareNames]}:${share}%`)
    .join('；')

export const intervalText = ({ intervalType, interval }: Interval) =>
  intervalType === CUSTOM_INTERVAL
    ? `${interval}天`
    : (intervalOptions.find((one) => one.value === intervalType)?.text ?? '')

export const shareRules = [{ test: (share: string) => Number(share) <= 100, message: '数字必须在0～100之间' }]

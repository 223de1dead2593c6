import type { LawType } from '@/api/lawType'
import { DIRECTIONAL, type DrawArea, type DrawTask, type LoadedDrawTask } from '@/api/randomDraw'
import { CUSTOM_INTERVAL, intervalOptions } from '@/rules/drawInterval'

/** Percentages as typed; an empty one is not set. */
export interface KindShares {
  productRatio: string
  businessRatio: string
  otherRatio: string
}
export interface ListedShares {
  blackRatio: string
  redRatio: string
}
export interface Interval {
  intervalType: string
  interval: string
}

/** A group with areas of its own. */
export interface AreaGroup {
  /** Tells it from the others while groups come and go; the back end gives a stored one its own. */
  id: string
  /** Missing until they are chosen. */
  areas?: DrawArea[]
  personsNumber: string
}

/** What the form changes as it stands; what else a stored task holds goes back as it came. */
type Plain = 'planName' | 'planDesc' | 'urgentDegree' | 'planBeginTime' | 'planEndTime' | 'isInclude'
export interface DrawForm extends Pick<DrawTask, Plain | 'id' | 'type' | 'status'> {
  supervises: LawType[]
  kinds: KindShares
  intervalObj: Interval
  listed: ListedShares
  /** Of a directional draw; the others only say how many groups of which size. */
  groups: AreaGroup[]
  groupAmount: string
  personAmount: string
}

export const newGroup = (): AreaGroup => ({ id: String(Date.now()), personsNumber: '' })

export const emptyForm = (type = DIRECTIONAL): DrawForm => ({
  type,
  planName: '',
  planDesc: '',
  urgentDegree: '1',
  planBeginTime: '',
  planEndTime: '',
  supervises: [],
  kinds: { productRatio: '', businessRatio: '', otherRatio: '' },
  intervalObj: { intervalType: '1', interval: '' },
  listed: { blackRatio: '', redRatio: '' },
  isInclude: '0',
  groups: [{ id: 'init', personsNumber: '' }],
  groupAmount: '',
  personAmount: '',
})

const fraction = (percent: string) => (percent ? (Math.round(Number(percent)) / 100).toFixed(2) : undefined)
/** A share that was never set may come as a bare 0. */
const percent = (share = '') => (share && share !== '0' ? String(Math.round(Number(share) * 100)) : '')

export const filterOf = ({ supervises, kinds, intervalObj, listed }: DrawForm) => ({
  supervisesType: supervises.map((type) => type.code).join(','),
  productRatio: fraction(kinds.productRatio),
  businessRatio: fraction(kinds.businessRatio),
  otherRatio: fraction(kinds.otherRatio),
  redRatio: fraction(listed.redRatio),
  blackRatio: fraction(listed.blackRatio),
  ...intervalObj,
})

export const joinedIds = (areas: DrawArea[] = []) => areas.map((area) => area.id).join(',')

export const checkObjectTotal = (areas: DrawArea[]) =>
  areas.reduce((sum, area) => sum + (area.checkObjectCount ?? 0), 0)

export function taskOf(form: DrawForm): DrawTask {
  const { supervises: _, kinds: __, intervalObj: ___, listed: ____, groups, ...rest } = form
  const { groupAmount, personAmount, ...record } = rest
  const shared = Array.from({ length: Number(groupAmount) }, () => ({ personsNumber: personAmount }))
  const named = groups.map(({ areas = [], ...group }, i) => ({
    ...group,
    groupName: `第${i + 1}组`,
    areas: joinedIds(areas),
    objectsNumber: checkObjectTotal(areas),
  }))
  return { ...record, ...filterOf(form), groups: form.type === DIRECTIONAL ? named : shared }
}

export function formOf({ lawTypeList, groups, ...record }: LoadedDrawTask): DrawForm {
  return {
    ...record,
    planBeginTime: record.planBeginTime.slice(0, 10),
    planEndTime: record.planEndTime.slice(0, 10),
    supervises: lawTypeList,
    kinds: {
      productRatio: percent(record.productRatio),
      businessRatio: percent(record.businessRatio),
      otherRatio: percent(record.otherRatio),
    },
    intervalObj: { intervalType: record.intervalType, interval: record.interval ?? '' },
    listed: { blackRatio: percent(record.blackRatio), redRatio: percent(record.redRatio) },
    groups: groups.map(({ id = '', areaVOS, ...group }) => ({ ...group, id, areas: areaVOS })),
    groupAmount: String(groups.length),
    personAmount: groups[0]?.personsNumber ?? '',
  }
}

/** What is wrong first with the groups of a directional draw. */
export function groupError(groups: AreaGroup[], officers = Infinity) {
  if (groups.every((group) => !group.areas && !group.personsNumber)) return '请添加分组详情'
  for (const [i, { areas = [], personsNumber }] of groups.entries()) {
    if (!(Number(personsNumber) > 0)) return `第${i + 1}组检查人员数`
    if (!checkObjectTotal(areas)) return `第${i + 1}组检查对象数不能为0`
  }
  const wanted = groups.reduce((sum, group) => sum + Number(group.personsNumber), 0)
  return wanted > officers ? '超过执法人员最大数量' : ''
}

const shareNames = {
  productRatio: '生产',
  businessRatio: '经营',
  otherRatio: '其他',
  blackRatio: '黑榜',
  redRatio: '红榜',
}
export const sharesText = (shares: KindShares | ListedShares) =>
  Object.entries(shares)
    .filter(([, share]) => share)
    .map(([key, share]) => `${shareNames[key as keyof typeof shareNames]}:${share}%`)
    .join('；')

export const intervalText = ({ intervalType, interval }: Interval) =>
  intervalType === CUSTOM_INTERVAL
    ? `${interval}天`
    : (intervalOptions.find((one) => one.value === intervalType)?.text ?? '')

/** For a share's field. */
export const shareRules = [{ test: (share: string) => Number(share) <= 100, message: '数字必须在0～100之间' }]

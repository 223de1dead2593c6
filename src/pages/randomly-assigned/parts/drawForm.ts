import type { LawType } from '@/api/lawType'
import type { DrawTask } from '@/api/randomDraw'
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

type Plain = 'id' | 'planName' | 'planDesc' | 'urgentDegree' | 'planBeginTime' | 'planEndTime'
export interface DrawForm extends Pick<DrawTask, Plain> {
  supervises: LawType[]
  kinds: KindShares
  interval: Interval
  listed: ListedShares
  groupAmount: string
  personAmount: string
}

export const emptyForm = (): DrawForm => ({
  ...{ id: '', planName: '', planDesc: '', urgentDegree: '1', planBeginTime: '', planEndTime: '' },
  supervises: [],
  kinds: { productRatio: '', businessRatio: '', otherRatio: '' },
  interval: { intervalType: '1', interval: '' },
  listed: { blackRatio: '', redRatio: '' },
  groupAmount: '',
  personAmount: '',
})

const fraction = (percent: string) => (percent ? (Math.round(Number(percent)) / 100).toFixed(2) : undefined)
const percent = (share = '') => (share ? String(Math.round(Number(share) * 100)) : '')

export const filterOf = ({ supervises, kinds, interval, listed }: DrawForm) => ({
  supervisesType: supervises.map((type) => type.code).join(','),
  productRatio: fraction(kinds.productRatio),
  businessRatio: fraction(kinds.businessRatio),
  otherRatio: fraction(kinds.otherRatio),
  redRatio: fraction(listed.redRatio),
  blackRatio: fraction(listed.blackRatio),
  ...interval,
})

export function taskOf(form: DrawForm): DrawTask {
  const { id, planName, planDesc, urgentDegree, planBeginTime, planEndTime, personAmount } = form
  const groups = Array.from({ length: Number(form.groupAmount) }, () => ({ personsNumber: personAmount }))
  return { id, planName, planDesc, urgentDegree, planBeginTime, planEndTime, ...filterOf(form), groups }
}

export function formOf(task: DrawTask & { lawTypeList: LawType[] }): DrawForm {
  const { id, planName, planDesc, urgentDegree, planBeginTime, planEndTime, groups } = task
  return {
    ...{ id, planName, planDesc, urgentDegree, planBeginTime, planEndTime },
    supervises: task.lawTypeList,
    kinds: {
      productRatio: percent(task.productRatio),
      businessRatio: percent(task.businessRatio),
      otherRatio: percent(task.otherRatio),
    },
    interval: { intervalType: task.intervalType, interval: task.interval ?? '' },
    listed: { blackRatio: percent(task.blackRatio), redRatio: percent(task.redRatio) },
    groupAmount: String(groups.length),
    personAmount: groups[0].personsNumber,
  }
}

const shareNames = {
  ...{ productRatio: '生产', businessRatio: '经营', otherRatio: '其他' },
  ...{ blackRatio: '黑榜', redRatio: '红榜' },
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

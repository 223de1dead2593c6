import type { SeedRight } from '@/api/license/seed'

/**
 * Which fields an announcement about the right to a variety shows. Announcements of type 2 grant a right, those of type
 * 4 report an affair: something that happened later, such as a change of the owner. Applications have another type.
 */

const ended = '品种权的终止'
const decisions = [
  '中止',
  '权利的恢复',
  '驳回',
  '视为未提出',
  '通讯地址不详通知',
  '其他有关事项',
  ended,
  '申请的驳回',
]
const changesOfRight = ['品种名称变更', '品种权人变更', '品种权人地址变更']
const withdrawn = ['撤回', '视为放弃', '无效宣告']

/** For each field of the announcement, the affairs that show it: by their whole name, or by a part of it. */
const affairsByField = {
  state: {
    equal: ['著录项目变更', '代理机构变更', '代理人变更', ...changesOfRight, ...decisions],
    contain: withdrawn,
  },
  owner: {
    equal: ['申请人变更', '申请人地址变更', ...changesOfRight, ...decisions],
    contain: ['转让', ...withdrawn],
  },
  change: {
    equal: [
      '著录项目变更',
      '代理机构变更',
      '代理人变更',
      ...changesOfRight,
      '品种暂定名称变更',
      '申请人变更',
      '申请人地址变更',
      '培育人变更',
    ],
    contain: ['转让'],
  },
  reason: { equal: decisions, contain: withdrawn },
}

export type AffairField = keyof typeof affairsByField

export const isGrant = ({ typeCode }: Partial<SeedRight>) => String(typeCode) === '2'
export const isAffair = ({ typeCode }: Partial<SeedRight>) => String(typeCode) === '4'
export const isEnd = (record: Partial<SeedRight>) => isAffair(record) && record.pubType === ended

/** Whether the announcement reports an affair that shows this field. False for all other announcements. */
export function affairShows(record: Partial<SeedRight>, field: AffairField) {
  const { equal, contain } = affairsByField[field]
  const type = record.pubType ?? ''
  return isAffair(record) && (equal.includes(type) || contain.some((text) => type.includes(text)))
}

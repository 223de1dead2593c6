/** What puts a party on the red or the black list, as a unit has set it. */
export interface ListingRule {
  /** 1 its credit level, 2 inspections in a row, 3 either of them, 4 both. */
  settingType: number
  /** JSON texts of conditions with a `threshold` each. */
  ruleList: { rule: string }[]
}

/** The stars, and how many inspections in a row. Where there is one condition, both read it. */
export function thresholdsOf({ ruleList }: ListingRule) {
  const thresholds = ruleList
    .flatMap(({ rule }) => JSON.parse(rule) as { threshold: number | string }[])
    .map((condition) => Number(condition.threshold))
  return { level: thresholds[0], count: thresholds.at(-1)! }
}

export function listingRuleText(rule: ListingRule, list: 'red' | 'black') {
  const { level, count } = thresholdsOf(rule)
  const [sign, found] = list === 'red' ? ['≥', '无'] : ['≤', '有']
  const byLevel = `信用等级${sign}${level}星`
  const byCount = `连续${count}次检查均${found}违法行为`
  if (rule.settingType === 1) return byLevel
  if (rule.settingType === 2) return byCount
  return `${byLevel}，${rule.settingType === 3 ? '或者' : '且'}${byCount}`
}

/** The rule by which a unit puts parties on its red or its black list. */
export interface ListingRule {
  /** What counts: 1 the credit level, 2 the results of inspections in a row, 3 either of them, 4 both together. */
  settingType: number
  /** Each `rule` is a JSON text: a list of conditions with a `threshold`. */
  ruleList: { rule: string }[]
}

/**
 * `level` is the credit level in stars, `count` the number of inspections in a row. If the rule has only one of these
 * conditions (`settingType` 1 or 2), both hold its threshold, and the other one means nothing.
 */
export function thresholdsOf({ ruleList }: ListingRule) {
  const thresholds = ruleList
    .flatMap(({ rule }) => JSON.parse(rule) as { threshold: number | string }[])
    .map((condition) => Number(condition.threshold))
  return { level: thresholds[0], count: thresholds.at(-1)! }
}

export function listingRuleText(rule: ListingRule, list: 'red' | 'black') {
  const { level, count } = thresholdsOf(rule)
  const byLevel = `信用等级${list === 'red' ? '≥' : '≤'}${level}星`
  const byCount = `连续${count}次检查均${list === 'red' ? '无' : '有'}违法行为`
  if (rule.settingType === 1) return byLevel
  if (rule.settingType === 2) return byCount
  return `${byLevel}，${rule.settingType === 3 ? '或者' : '且'}${byCount}`
}

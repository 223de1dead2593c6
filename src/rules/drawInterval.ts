/** Days since the last inspection, by the code under which a draw keeps them. */
const days: Record<string, number> = { 1: 30, 2: 60, 3: 90, 4: 120, 5: 150, 6: 180 }
export const CUSTOM_INTERVAL = '7'

export const intervalOptions = [
  ...Object.entries(days).map(([value, count]) => ({ value, text: `${count}天` })),
  { value: CUSTOM_INTERVAL, text: '自定义' },
]

export const intervalDays = (type: string, custom = '') =>
  type === CUSTOM_INTERVAL ? Number(custom) : (days[type] ?? 0)

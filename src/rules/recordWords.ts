/** Records on site are called after what was done there. */

const words = {
  site: { 1: '检查', 2: '勘验', both: '检查（勘验）' },
  seal: { 1: '查封', 2: '扣押', both: '查封（扣押）' },
}

export function recordWord(record: keyof typeof words, type: number | string | undefined) {
  const known = words[record]
  return known[Number(type) as 1 | 2] ?? known.both
}

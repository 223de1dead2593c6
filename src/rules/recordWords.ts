/** Records on site are called after what was done there. */

const acts = {
  siteRecord: { 1: '检查', 2: '勘验', both: '检查（勘验）' },
  sealRecord: { 1: '查封', 2: '扣押', both: '查封（扣押）' },
}

export function recordWords(record: keyof typeof acts, type: number | string | undefined) {
  const act = acts[record][Number(type) as 1 | 2] ?? acts[record].both
  const isSite = record === 'siteRecord'
  const scene = isSite ? `现场${act}` : `${act}现场`
  return {
    title: `${scene}笔录`,
    situation: `${scene}情况`,
    /** What was written down, as the editor asks for it. */
    subject: isSite ? `${act}情况` : `${scene}情况`,
    /** Before 时间 and 地点. */
    act: isSite ? act : '',
    /** Before 人员 and 机关. */
    officerAct: isSite ? act : '执法',
  }
}

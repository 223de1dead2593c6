/** Records on site take their title and their labels from what was done there: an inspection, a sealing and so on. */

/** By the `type` of the record; `both` stands for a record whose type is still open. */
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
    /** How hints name the record's long text. */
    subject: isSite ? `${act}情况` : `${scene}情况`,
    /** What was done, as in 检查时间. The labels of a sealing leave it out. */
    act: isSite ? act : '',
    /** Stands before 人员 and 机关 in labels. */
    officerAct: isSite ? act : '执法',
  }
}

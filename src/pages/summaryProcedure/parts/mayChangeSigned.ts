import { ask } from '@/components/dialog/prompts'

const SIGNED = '文书已签收或盖章。内容修改后，签名和印章将失效，需要重新签收和盖章。'

/** Asks before the officer changes what the party has signed, or what carries the unit's seal. */
export const mayChangeSigned = async (record: { litigantSign: string; companySign: string }) =>
  !(record.litigantSign || record.companySign) ||
  (await ask({ title: '修改', message: SIGNED, confirm: '继续修改' }))

import { ask } from '@/components/dialog/prompts'

const SIGNED = '当事人已签收。文书内容修改后，签名和印章将失效，需要重新签收。'

/** Asks before the officer changes what the party has signed. */
export const mayChangeSigned = async ({ litigantSign }: { litigantSign: string }) =>
  !litigantSign || (await ask({ title: '修改', message: SIGNED, confirm: '继续修改' }))

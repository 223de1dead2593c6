import { commonApi, type LinkMan } from '@/api/common'
import { answer, page } from '../../server/answer'
import { preservations } from './preservations'
import { sealDecisions } from './sealDecisions'

/** Whom parties were told to ask by the unit's notices and decisions, the latest first. */
answer(commonApi.getLinkMan, ({ params, user }) => {
  const documents = [preservations, sealDecisions].flatMap(({ records }) =>
    records.where('unitId', user.unitId).map(({ linkMan = '', linkPhone = '', updateTime }) => ({
      linkMan,
      linkPhone,
      updateTime,
    })),
  )
  const named = new Map<string, LinkMan>()
  for (const { linkMan, linkPhone } of documents.sort((a, b) => b.updateTime.localeCompare(a.updateTime)))
    if (linkMan.includes(params.linkMan) && linkMan && !named.has(linkMan + linkPhone))
      named.set(linkMan + linkPhone, { linkMan, linkPhone })
  return page([...named.values()], params)
})

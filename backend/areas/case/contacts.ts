import { commonApi, type LinkMan } from '@/api/common'
import { answer, page } from '../../server/answer'
import { latestFirst } from '../../server/now'
import { preservations } from './preservations'
import { sealDecisions } from './sealDecisions'

/** The contacts that the unit's notices and decisions have named to parties, each once, the latest first. */
answer(commonApi.getLinkMan, ({ params, user }) => {
  const documents = [preservations, sealDecisions].flatMap(({ records }) =>
    records.where('unitId', user.unitId).map(({ linkMan = '', linkPhone = '', updateTime }) => ({
      linkMan,
      linkPhone,
      updateTime,
    })),
  )
  const latestDocuments = documents.sort((a, b) => latestFirst(a.updateTime, b.updateTime))
  const contacts = new Map<string, LinkMan>()
  for (const { linkMan, linkPhone } of latestDocuments) {
    const key = linkMan + linkPhone
    if (linkMan && linkMan.includes(params.linkMan) && !contacts.has(key))
      contacts.set(key, { linkMan, linkPhone })
  }
  return page([...contacts.values()], params)
})

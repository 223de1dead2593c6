import { deliveryProofApi } from '@/api/case/delivery'
import { partyAddress, partyName } from '@/rules/checkObject'
import { deliveryPaper } from '../../documents/papers/delivery'
import { deliverySamples } from '../../sample/casePapers'
import { answer } from '../../server/answer'
import { wholeAddress } from '../area'
import { lawParam } from '../common'
import { caseDocuments } from './caseDocuments'
import { requireCaseInfo } from './caseInfo'
import { requireTwoOrMoreOfUnit } from './party'

const deliveries = caseDocuments('delivery', deliveryProofApi, {
  sample: deliverySamples,
  row: ({ deliveryWritName, deliveryAddress, receiveName, deliveryTime }) => ({
    deliveryWritName,
    deliveryAddress,
    receiveName,
    deliveryTime,
  }),
  paper: deliveryPaper,
  accept: ({ deliveryUserList, ...sent }, { user }) => ({
    ...sent,
    ...(deliveryUserList && { deliveryUserList: requireTwoOrMoreOfUnit(deliveryUserList, user) }),
  }),
})

/** Whether somebody has signed that he received the document of that number. */
export const isDelivered = (gpId: string, number: string) =>
  deliveries.records
    .where('gpId', gpId)
    .some(({ receiverSign, deliveryWritName }) => !!receiverSign && !!deliveryWritName?.includes(number))

/** What the form of a new receipt is filled with. */
answer(deliveryProofApi.dataBack, ({ params, user }) => {
  const { party, officers } = requireCaseInfo(params, user)
  return {
    companyName: lawParam(user.unitId, 'office_name'),
    receiveName: partyName(party),
    deliveryAddress: wholeAddress(party.area, partyAddress(party)),
    // Two officers are enough. The officer who fills in the form may choose others.
    deliveryUserList: officers.slice(0, 2),
  }
})

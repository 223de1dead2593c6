import type { AddressBookEntry } from '@/api/addressBook'
import { callPhone } from '@/platform/dialler'
import { choose } from '@/stack'
import { promptTypes } from '@/utils/promptTypes'

/** Offers a colleague's numbers in a layer over the page, and opens the phone's dialler with the chosen one. */
export async function offerNumbers(colleague: AddressBookEntry) {
  const number = await choose('components/coverTabbar/index', {
    type: promptTypes.phoneNumbers,
    currentPeople: JSON.stringify(colleague),
  })
  if (number) callPhone(number)
}

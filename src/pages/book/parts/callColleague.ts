import type { AddressBookEntry } from '@/api/addressBook'
import { callPhone } from '@/services/location'
import { choose } from '@/stack'
import { promptTypes } from '@/utils/promptTypes'

/** Offers a colleague's numbers in a layer over the page, and dials the one that was chosen. */
export async function callColleague(colleague: AddressBookEntry) {
  const number = await choose('components/coverTabbar/index', {
    type: promptTypes.phoneNumbers,
    currentPeople: JSON.stringify(colleague),
  })
  if (number) callPhone(number)
}

import type { AddressBookEntry } from '@/api/addressBook'
import { callPhone } from '@/services/location'
import { openPage, usePage } from '@/stack'

const OFFICE = 1

/** Offers a colleague's numbers in a layer over the page, which calls back with the one to dial. */
export function usePhoneChoice() {
  let current: AddressBookEntry | undefined
  usePage().offer({
    phone: (which: number) => callPhone((which === OFFICE ? current?.phone : current?.mobile) ?? ''),
  })
  return (colleague: AddressBookEntry) => {
    current = colleague
    openPage('components/coverTabbar/index', { type: 5, currentPeople: JSON.stringify(colleague) })
  }
}

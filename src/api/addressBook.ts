import type { Suggestion } from './common'
import { get } from './operation'
import { SYS_PATH } from './paths'

export interface AddressBookEntry {
  name: string
  /** 1: looks after the unit's accounts. */
  isCompanyAdmin: number
  officeDTO?: { name: string }
  postDTO?: { name: string }
  /** His telephone at the office. */
  phone?: string
  mobile: string
}

export interface LetterGroup {
  /** "A" to "Z", or "#". */
  firstLetter: string
  data: AddressBookEntry[]
}

interface OfficeGroup {
  officeName: string
  data: AddressBookEntry[]
}

export const addressBookApi = {
  phoneList: get<void, LetterGroup[]>(SYS_PATH + '/app/sys/user/phoneList'),
  phoneListByDept: get<void, OfficeGroup[]>(SYS_PATH + '/app/sys/user/phoneListByDept'),
  phoneListBySearch: get<{ searchKey: string }, AddressBookEntry[]>(
    SYS_PATH + '/app/sys/user/phoneListBySearch',
    { history: 'phoneSearchHistory' },
  ),
  phoneListNames: get<{ searchKey: string }, Suggestion[]>(SYS_PATH + '/app/sys/user/phoneListNames'),
}

import { get } from './operation'
import { SYS_PATH } from './paths'

export interface Role {
  enName: string
  name?: string
}

export interface DictEntry {
  label: string
  value: string
}

/** The signed-in officer, as kept under `USER_INFO`. */
export interface UserRecord {
  id: string
  name: string
  loginName: string
  mobile: string
  email?: string
  photo?: string
  sign?: string
  fontSize?: number
  /** "N" when no password has been set yet. */
  isHasPassword?: string
  hideUntilNextWeek?: string
  postId?: string
  postIdList?: string[]
  postNameStr?: string
  companyDTO: Company
  officeDTO?: { id: string; name: string }
  userInfoDTO?: UserData
}

export interface Company {
  id: string
  name: string
  area: string
  areaDTO: { id: string; name: string; type: string }
  /** Selects the regional variant of some documents. */
  regionType: number
  caseConfig?: object
}

export interface UserData {
  /** The number of the law-enforcement certificate. */
  lawNumber?: string
  /** Codes joined by ",". */
  businessSpeciality?: string
  sign?: string
}

export const userApi = {
  getUserInfo: get<void, { user: UserRecord; role: Role[]; userInfo: UserData }>(
    SYS_PATH + '/sys/user/info',
    {
      answer: 'flat',
    },
  ),
  getMenus: get<void, { dictList: Record<string, DictEntry[]> }>(SYS_PATH + '/sys/user/getMenus', {
    answer: 'flat',
  }),
}

import { get, post, type Page, type PageQuery } from './operation'
import { AUTH_PATH, SYS_PATH } from './paths'

export interface Role {
  enName: string
  name?: string
}

export interface DictEntry {
  label: string
  value: string
}

/** An officer. The signed-in one is kept under `USER_INFO`. */
export interface UserRecord {
  id: string
  name: string
  loginName: string
  mobile: string
  email?: string
  photo?: string
  sign?: string
  /** Twice the size, in pixels, of the letters in which he reads laws. Other pages don't follow it. */
  fontSize?: number
  /** "N" when no password has been set yet. */
  isHasPassword?: string
  /**
   * When the officer last put off adding his certificate's number or his signature: the app asks again a week later.
   */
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
  /** The form of an inspection's record: 1 is the national one, 2 stands for one form for each law type. */
  regionType?: number
  /** How documents get their numbers: 2 from the back end, 3 by hand and several at once, else by hand. */
  caseConfig?: number | string
}

export interface UserData {
  userId?: string
  /** The number of the law-enforcement certificate. */
  lawNumber?: string
  /** Codes of law types, joined by ",". */
  businessSpeciality?: string
  /** The short names of these law types, in the same order. */
  businessSpecialityDesc?: string
  /** The picture of the officer's signature. The app reads this field, not the same one of `UserRecord`. */
  sign?: string
}

export interface UserInformation {
  user: UserRecord
  role: Role[]
  userInfo: UserData
  currentTenantId?: string
}

export const userApi = {
  getUserInfo: get<void, UserInformation>(SYS_PATH + '/sys/user/info', { answer: 'flat' }),
  /** The dictionaries by their types, in spite of the operation's name. */
  getMenus: get<void, { dictList: Record<string, DictEntry[]> }>(SYS_PATH + '/sys/user/getMenus', {
    answer: 'flat',
  }),
  getUserList: get<PageQuery & { 'companyDTO.id'?: string }, Page<UserRecord>>(SYS_PATH + '/sys/user/list'),
  appUserList: get<{ name: string }, UserRecord[]>(SYS_PATH + '/app/sys/user/appUserList'),
  /**
   * Sends the changed fields beside the officer's own id. His posts (`postIdList`) come with every change but that of
   * the photo, even if they stay the same.
   */
  saveInfo: post<Partial<UserRecord> & { id: string; smsCode?: string }, void>(
    SYS_PATH + '/sys/user/saveInfo',
  ),
  saveLawNumber: post<{ userDTOList: { id: string; name: string; lawNumber: string }[] }, void>(
    SYS_PATH + '/sys/user/saveLawNumber',
  ),
  /**
   * Saves the certificate's number, if one is sent. With 1 in `isHideForWeek`, it also notes that the app is not to ask
   * for it again for a week.
   */
  saveUserWeek: post<{ lawNumber: string; isHideForWeek: number }, void>(
    SYS_PATH + '/app/sys/user/saveLawNumberAndHideUntilNextWeek',
  ),
  usersetSign: post<{ sign: string }, void>(SYS_PATH + '/app/sys/user/setSign'),
  setFontSize: post<{ fontSize: number }, void>(SYS_PATH + '/app/sys/user/setFontSize'),
  /** The picture of a code to scan, which leads to the download of the app. */
  getAppDownloadPath: get<{ type: string }, { path: string }>(AUTH_PATH + '/app/user/getAppDownloadPath', {
    withoutLogin: true,
  }),
}

import type { Role, UserData, UserRecord } from '@/api/user'
import { storageTool } from '@/utils/storageTool'

const { data } = storageTool

/** What a login leaves on the device, in the order in which it is stored. */
export interface LoginSession {
  token: string
  role: Role[]
  user: UserRecord
  userInfo: UserData
  dictList: Record<string, unknown>
  /** How the officer signed in; its presence means that somebody is signed in. */
  userCount: { loginName: string } | { mobile: string }
}

const KEYS = ['token', 'USER_ROLE', 'USER_INFO', 'USER_DATA', 'DICT_LIST', 'userCount']

const endings: (() => void)[] = []

/** For what must not outlive the officer's login, such as the message socket. */
export function onSignOut(end: () => void) {
  endings.push(end)
}

export function isSignedIn() {
  return !!data.get('userCount')
}

export function currentUser(): UserRecord | null {
  return data.get<UserRecord>('USER_INFO')
}

export function hasRole(enName: string) {
  return (data.get<Role[]>('USER_ROLE') ?? []).some((role) => role.enName === enName)
}

/** The server's record may hold a password, which never stays on the device. */
export function saveUser(user: UserRecord) {
  data.set('USER_INFO', { ...user, password: '' })
}

export function saveSession(session: Omit<LoginSession, 'token'>) {
  data.set('USER_ROLE', session.role)
  saveUser(session.user)
  data.set('USER_DATA', session.userInfo)
  data.set('DICT_LIST', session.dictList)
  data.set('userCount', session.userCount)
}

/** The login is over: nothing of the officer stays behind. */
export function endSession() {
  KEYS.forEach((key) => data.remove(key))
  endings.forEach((end) => end())
}

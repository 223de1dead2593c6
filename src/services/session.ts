import { ok } from '@/api/operation'
import {
  userApi,
  type DictEntry,
  type Role,
  type UserData,
  type UserInformation,
  type UserRecord,
} from '@/api/user'
import { storageTool } from '@/utils/storageTool'
import { closeCase } from './openCase'
import { closeCheck } from './openCheck'

const { data } = storageTool

/** What a login leaves on the device beside its token, in the order in which it is stored. */
interface LoginSession {
  role: Role[]
  user: UserRecord
  userInfo: UserData
  dictList: Record<string, unknown>
  /** How the officer signed in; its presence means that somebody is signed in. */
  userCount: { loginName: string } | { mobile: string }
}

const KEYS = ['token', 'USER_ROLE', 'USER_INFO', 'USER_DATA', 'DICT_LIST', 'userCount']
/** What he had in hand: colleagues with their numbers, products, pictures. */
const WORK = [
  'current_choose_people',
  'current_process_choose_people',
  'illegalProduct',
  'lastScreen',
  'licenseIconPage',
  'licenseLinkPage',
  'photoPage',
  'quickApplications',
  'signaturesGivenUp',
]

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

/** The entries of one of the back end's dictionaries, some of which hold numbers. */
export const dictionary = (name: string) =>
  (data.get<Record<string, DictEntry[]>>('DICT_LIST')?.[name] ?? []).map((one) => ({
    ...one,
    value: String(one.value),
  }))

export function hasRole(enName: string) {
  return (data.get<Role[]>('USER_ROLE') ?? []).some((role) => role.enName === enName)
}

/** The server's record may hold a password, which never stays on the device. */
function saveUser(user: UserRecord) {
  data.set('USER_INFO', { ...user, password: '' })
}

export function saveSession(session: LoginSession) {
  data.set('USER_ROLE', session.role)
  saveUser(session.user)
  data.set('USER_DATA', session.userInfo)
  data.set('DICT_LIST', session.dictList)
  data.set('userCount', session.userCount)
}

/** Asks who is signed in, and keeps what the back end says now. Nothing when it says nothing. */
export async function refreshUser(): Promise<UserInformation | undefined> {
  const reply = await userApi.getUserInfo()
  if (!ok(reply) || !reply.user || !reply.role) return undefined
  data.set('USER_ROLE', reply.role)
  saveUser(reply.user)
  data.set('USER_DATA', reply.userInfo)
  return reply
}

/** The login is over: nothing of the officer stays behind. */
export function endSession() {
  for (const key of [...KEYS, ...WORK]) data.remove(key)
  closeCase()
  closeCheck()
  endings.forEach((end) => end())
}

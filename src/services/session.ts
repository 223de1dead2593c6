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

/**
 * What stays on the phone when a login ends. All else belongs to the officer and is removed, so that something
 * new is named here only if it has to stay.
 */
const OF_THE_PHONE = [
  'applypageGuide',
  'deviceInfo',
  'homepageGuide',
  'isAgree',
  'microphoneRefused',
  'quickLoginInfo',
  'showUpgrade',
  'themeColor',
  'updateApp',
  'upgradeTold',
]
/** What the back end doesn't have yet waits until the same officer signs in again; `signOut` removes his drafts. */
const UNSENT = /^(draft\/|itemAnswers\/|unansweredWrites$)/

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
  const token = data.get('token')
  const reply = await userApi.getUserInfo()
  if (!ok(reply) || !reply.user || !reply.role) return undefined
  // The officer may have signed out meanwhile: his records must not come back.
  if (data.get('token') !== token) return undefined
  data.set('USER_ROLE', reply.role)
  saveUser(reply.user)
  data.set('USER_DATA', reply.userInfo)
  return reply
}

/** The login is over: nothing of the officer stays behind but what he has still to send. */
export function endSession() {
  const ofOfficer = data.keys().filter((key) => !OF_THE_PHONE.includes(key) && !UNSENT.test(key))
  ofOfficer.forEach(data.remove)
  endings.forEach((end) => end())
}

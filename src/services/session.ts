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

/** What a login stores on the phone beside its token. */
interface LoginSession {
  role: Role[]
  user: UserRecord
  userInfo: UserData
  dictList: Record<string, unknown>
  /** By which name or number the officer signed in. While it is stored, somebody is signed in. */
  userCount: { loginName: string } | { mobile: string }
}

/**
 * These keys stay on the phone when a login ends. All others but `UNSENT_KEYS` belong to the officer and are
 * removed, so a new key is named here only if it has to stay.
 */
const KEYS_OF_PHONE = [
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
/**
 * Under these keys stands what officers haven't sent yet, and the numbers of requests that got no answer. It waits
 * until they sign in again. An officer who signs out himself (`signOut()`) removes the drafts of all officers; unsent
 * answers and the numbers of requests stay.
 */
const UNSENT_KEYS = /^(draft\/|itemAnswers\/|unansweredWrites$)/

const signInListeners: (() => void)[] = []
const signOutListeners: (() => void)[] = []

/** `run` is called whenever an officer has signed in, and takes up what has waited for him on this phone. */
export function onSignIn(run: () => void) {
  signInListeners.push(run)
}

/** `run` is called whenever a login ends, and closes what must not outlive the login, such as the message socket. */
export function onSignOut(run: () => void) {
  signOutListeners.push(run)
}

export function isSignedIn() {
  return !!data.get('userCount')
}

export function currentUser(): UserRecord | null {
  return data.get<UserRecord>('USER_INFO')
}

/**
 * The entries of one of the back end's dictionaries. Their values are always texts here, though some come as
 * numbers.
 */
export const dictionary = (name: string) =>
  (data.get<Record<string, DictEntry[]>>('DICT_LIST')?.[name] ?? []).map((one) => ({
    ...one,
    value: String(one.value),
  }))

export function hasRole(enName: string) {
  return (data.get<Role[]>('USER_ROLE') ?? []).some((role) => role.enName === enName)
}

/** The back end may send the officer's password with his record. */
function saveUser(user: UserRecord) {
  data.set('USER_INFO', { ...user, password: '' })
}

export function saveSession(session: LoginSession) {
  data.set('USER_ROLE', session.role)
  saveUser(session.user)
  data.set('USER_DATA', session.userInfo)
  data.set('DICT_LIST', session.dictList)
  data.set('userCount', session.userCount)
  signInListeners.forEach((run) => run())
}

/** Loads the signed-in officer's record anew and stores it. Undefined if that fails, or if he signs out meanwhile. */
export async function refreshUser(): Promise<UserInformation | undefined> {
  const token = data.get('token')
  const reply = await userApi.getUserInfo()
  if (!ok(reply) || !reply.user || !reply.role) return undefined
  // If the officer has signed out meanwhile, his records must not be stored again.
  if (data.get('token') !== token) return undefined
  data.set('USER_ROLE', reply.role)
  saveUser(reply.user)
  data.set('USER_DATA', reply.userInfo)
  return reply
}

/**
 * Ends the login on this phone. Removes what `storageTool` keeps of the officer, except what he has still to send.
 * Papers that were opened or saved on the phone, and photos taken there, stay until somebody signs out (`signOut()`).
 */
export function endSession() {
  for (const key of data.keys()) {
    const stays = KEYS_OF_PHONE.includes(key) || UNSENT_KEYS.test(key)
    if (!stays) data.remove(key)
  }
  signOutListeners.forEach((run) => run())
}

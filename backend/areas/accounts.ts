import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'
import { authApi } from '@/api/auth'
import { userApi, type Role, type UserRecord } from '@/api/user'
import { answer, refuse } from '../server/answer'
import { collection } from '../server/collection'

export interface Account extends UserRecord {
  /** Salt and hash; never the password itself. */
  passwordHash: string
  roles: Role[]
}

export interface Session {
  id: string
  userId: string
  since: number
}

export function hashPassword(password: string, salt = randomBytes(8).toString('hex')) {
  return `${salt}:${scryptSync(password, salt, 32).toString('hex')}`
}

export function passwordFits(password: string, hash: string) {
  const [salt] = hash.split(':')
  return !!hash && timingSafeEqual(Buffer.from(hashPassword(password, salt)), Buffer.from(hash))
}

const company = {
  id: '101',
  name: '青川市农业综合行政执法支队',
  area: '510800',
  areaDTO: { id: '510800', name: '青川市', type: '2' },
  regionType: 1,
}

// One salt for the sample officers, so that their records stay the same from start to start.
const samplePassword = hashPassword('Zhifa@2026', 'sample')

function officer(id: string, name: string, mobile: string): Account {
  return {
    id,
    name,
    loginName: mobile,
    mobile,
    isHasPassword: 'Y',
    companyDTO: company,
    officeDTO: { id: '201', name: '执法一大队' },
    userInfoDTO: { lawNumber: `5108000${id}` },
    passwordHash: samplePassword,
    roles: [{ enName: 'law_officer', name: '执法人员' }],
  }
}

export const accounts = collection<Account>('accounts', () => [
  officer('1', '陈立农', '13800000001'),
  officer('2', '周晓禾', '13800000002'),
  officer('3', '吴建田', '13800000003'),
])

export const sessions = collection<Session>('sessions', () => [])

export function accountOf(token: string) {
  const session = token ? sessions.get(token) : undefined
  return session && accounts.get(session.userId)
}

/** What the officer may see of an account. */
export function userRecord({ passwordHash: _, roles: __, ...user }: Account): UserRecord {
  return user
}

answer(authApi.login, ({ params }) => {
  const account = accounts.find((one) => one.loginName === params.loginName)
  if (!account) refuse('帐号不存在', 'A0201')
  if (!passwordFits(params.password ?? '', account.passwordHash)) refuse('用户名或密码错误', 'A0200')
  const token = randomBytes(24).toString('hex')
  sessions.save({ id: token, userId: account.id, since: Date.now() })
  return { token }
})

answer(authApi.logout, ({ token }) => {
  sessions.remove(token)
})

answer(userApi.getUserInfo, ({ user }) => ({
  user: userRecord(user),
  role: user.roles,
  userInfo: user.userInfoDTO ?? {},
}))

answer(userApi.getMenus, () => ({ dictList: {} }))

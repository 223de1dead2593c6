import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'
import type { UserRecord } from '@/api/user'
import { drawSignature } from '../documents/pictures'
import type { Account } from '../server/account'
import { collection } from '../server/collection'
import { lazyFile } from '../server/files'
import { transaction } from '../server/transaction'
import { limitTries } from '../server/tries'
import { lawTypeNames } from './lawType'
import { companyOf, departments, posts } from './units'

export type { Account }

interface Session {
  id: string
  userId: string
  since: number
}

const derive = promisify(scrypt) as (password: string, salt: string, length: number) => Promise<Buffer>

/** Takes long on purpose, and lets the server answer others meanwhile. */
export async function hashPassword(password: string, salt = randomBytes(8).toString('hex')) {
  return `${salt}:${(await derive(password, salt, 32)).toString('hex')}`
}

const passwordTries = limitTries('password', 10, 15 * 60_000)

export async function passwordFits(password: string, { id, passwordHash }: Account) {
  if (!passwordHash) return false
  passwordTries.count(id)
  const hash = passwordHash.startsWith('sample:') ? samplePassword : passwordHash
  const [salt] = hash.split(':')
  const fits = timingSafeEqual(Buffer.from(await hashPassword(password, salt)), Buffer.from(hash))
  if (fits) passwordTries.forget(id)
  return fits
}

/** Of the sample officers, as the setting says now; whoever changes his own gets another salt. */
const samplePassword = await hashPassword(process.env.SAMPLE_PASSWORD || 'Zhifa@2026', 'sample')

export const roles = {
  officer: { enName: 'law_officer', name: '执法人员' },
  review: { enName: 'review_list', name: '审核体验' },
  workQuery: { enName: 'work_query', name: '工作查询' },
  approver: { enName: 'approver', name: '审批人' },
  unitAdmin: { enName: 'company_admin', name: '单位管理员' },
}

const names =
  '陈立农 周晓禾 吴建田 郑春耕 冯满仓 蒋秋实 沈知雨 韩青野 杨麦生 朱稻花 秦守田 许惠农 何耘 吕夏至 施雨桐 张禾苗 孔繁穗 曹谷丰 严霜降 华芒种 金小满 魏立冬 陶沃土 姜春分 戚长林 谢清泉 邹云锄 喻晚晴 柏良田 水生 窦丰年 章溪谷'.split(
    ' ',
  )

function sample(name: string, i: number): Account {
  // The first ten serve the city's unit, the others its neighbours.
  const unitId = i < 10 ? '101' : i < 21 ? '102' : '103'
  const mobile = `138000000${String(i + 1).padStart(2, '0')}`
  return {
    id: String(i + 1),
    name,
    loginName: mobile,
    mobile,
    email: `officer${i + 1}@farm.example`,
    sign: lazyFile(`signatures/${i + 1}.png`, '签名.png', () => drawSignature(name)),
    phone: `0690-32601${String(i + 1).padStart(2, '0')}`,
    passwordHash: samplePassword,
    unitId,
    departmentId: `${unitId}${(i % 4) + 1}`,
    postIds: [i % 10 === 9 ? '4' : i % 5 === 4 ? '2' : '1'],
    roles: [roles.officer, ...(i % 5 === 4 ? [roles.approver] : [])],
    lawNumber: `69${unitId}${String(i + 1).padStart(4, '0')}`,
    businessSpeciality: '1,2',
    fontSize: 32,
    state: 'active',
  }
}

/** Officers in a state of their own, to see what each of them meets. */
const special: Record<string, Partial<Account>> = {
  '3': { lawNumber: '', sign: '' },
  '4': { roles: [roles.review] },
  '5': { roles: [roles.officer, roles.workQuery] },
  '6': { state: 'auditing' },
  '7': { state: 'refused', reason: '执法证号与登记信息不符' },
  '8': { state: 'pcOnly' },
  '10': { roles: [roles.officer, roles.approver, roles.unitAdmin] },
}

export const accounts = collection<Account>('accounts', () =>
  names.map((name, i) => ({ ...sample(name, i), ...special[i + 1] })),
)

export const sessions = collection<Session>('sessions', () => [])

const SESSION_LASTS = 30 * 24 * 60 * 60_000
const hasEnded = (session: Session) => Date.now() - session.since > SESSION_LASTS

export function accountOf(token: string) {
  const session = token ? sessions.get(token) : undefined
  const account = session && !hasEnded(session) ? accounts.get(session.userId) : undefined
  return account?.state === 'active' ? account : undefined
}

export function openSession(userId: string) {
  endSessions(userId, hasEnded)
  return sessions.save({ id: randomBytes(24).toString('hex'), userId, since: Date.now() }).id
}

function endSessions(userId: string, which: (session: Session) => boolean) {
  sessions.remove(
    sessions
      .where('userId', userId)
      .filter(which)
      .map((one) => one.id),
  )
}

/** A new password ends every login but the one that gave it: somebody may have known the old one. */
export function changePassword(id: string, passwordHash: string, token = '') {
  transaction(() => {
    accounts.save({ id, passwordHash })
    endSessions(id, (session) => session.id !== token)
  })
}

export function hasRole(account: Account, enName: string) {
  return account.roles.some((role) => role.enName === enName)
}

/** What an officer may read of an account. */
export function userRecord(account: Account): UserRecord {
  const { lawNumber, businessSpeciality, sign } = account
  const department = departments.get(account.departmentId)
  return {
    id: account.id,
    name: account.name,
    loginName: account.loginName,
    mobile: account.mobile,
    email: account.email,
    photo: account.photo,
    sign,
    fontSize: account.fontSize,
    isHasPassword: account.passwordHash ? 'Y' : 'N',
    hideUntilNextWeek: account.hideUntilNextWeek ?? '',
    postId: account.postIds[0],
    postIdList: account.postIds,
    postNameStr: posts
      .filter((post) => account.postIds.includes(post.id))
      .map((post) => post.name)
      .join(','),
    companyDTO: companyOf(account.unitId),
    officeDTO: department && { id: department.id, name: department.name },
    userInfoDTO: {
      userId: account.id,
      lawNumber,
      businessSpeciality,
      businessSpecialityDesc: lawTypeNames(businessSpeciality),
      sign,
    },
  }
}

export function colleagues(account: Account) {
  return accounts.filter((one) => one.unitId === account.unitId && one.state === 'active')
}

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

/** Slow on purpose, against those who guess passwords. The server answers others meanwhile. */
export async function hashPassword(password: string, salt = randomBytes(8).toString('hex')) {
  const hash = await derive(password, salt, 32)
  return `${salt}:${hash.toString('hex')}`
}

/** At most ten wrong passwords for an account within a quarter of an hour. */
const passwordTries = limitTries('password', 10, 15 * 60_000)

/** Answers whether the password is right. After too many wrong ones the operation ends, even if this one is right. */
export async function tryPassword(password: string, { id, passwordHash }: Account) {
  if (!passwordHash) return false
  passwordTries.countOrRefuse(id)
  // Sample accounts follow the setting SAMPLE_PASSWORD, also if it has changed since they were stored.
  const hash = passwordHash.startsWith('sample:') ? samplePasswordHash : passwordHash
  const [salt] = hash.split(':')
  const isRight = timingSafeEqual(Buffer.from(await hashPassword(password, salt)), Buffer.from(hash))
  if (isRight) passwordTries.forget(id)
  return isRight
}

/** The hash of all sample accounts. Its salt marks them: a changed password gets a salt of its own. */
const samplePasswordHash = await hashPassword(process.env.SAMPLE_PASSWORD || 'Zhifa@2026', 'sample')

export const roles = {
  officer: { enName: 'law_officer', name: '执法人员' },
  /** For accounts that only try the app out. Who approves documents has the role `approver`. */
  trial: { enName: 'review_list', name: '审核体验' },
  workQuery: { enName: 'work_query', name: '工作查询' },
  approver: { enName: 'approver', name: '审批人' },
  unitAdmin: { enName: 'company_admin', name: '单位管理员' },
}

const sampleNames =
  '陈立农 周晓禾 吴建田 郑春耕 冯满仓 蒋秋实 沈知雨 韩青野 杨麦生 朱稻花 秦守田 许惠农 何耘 吕夏至 施雨桐 张禾苗 孔繁穗 曹谷丰 严霜降 华芒种 金小满 魏立冬 陶沃土 姜春分 戚长林 谢清泉 邹云锄 喻晚晴 柏良田 水生 窦丰年 章溪谷'.split(
    ' ',
  )

/**
 * The first ten officers serve the city's unit, the next eleven that of a county in it, the others that of another
 * city.
 */
function sampleUnit(index: number) {
  if (index < 10) return '101'
  return index < 21 ? '102' : '103'
}

/** Ids of `posts`. */
const OFFICER = '1'
const TEAM_LEADER = '2'
const UNIT_LEADER = '4'

function sampleAccount(name: string, index: number): Account {
  const number = index + 1
  const unitId = sampleUnit(index)
  const mobile = `138000000${String(number).padStart(2, '0')}`
  // Every fifth officer leads and approves, unless `exceptions` says otherwise. Every second of these leads a whole
  // unit.
  const leads = number % 5 === 0
  const leadersPost = number % 10 === 0 ? UNIT_LEADER : TEAM_LEADER
  return {
    id: String(number),
    name,
    loginName: mobile,
    mobile,
    email: `officer${number}@farm.example`,
    sign: lazyFile(`signatures/${number}.png`, '签名.png', () => drawSignature(name)),
    phone: `0690-32601${String(number).padStart(2, '0')}`,
    passwordHash: samplePasswordHash,
    unitId,
    departmentId: `${unitId}${(index % 4) + 1}`,
    postIds: [leads ? leadersPost : OFFICER],
    roles: leads ? [roles.officer, roles.approver] : [roles.officer],
    lawNumber: `69${unitId}${String(number).padStart(4, '0')}`,
    businessSpeciality: '1,2',
    fontSize: 32,
    state: 'active',
  }
}

/** By their ids, the sample officers who differ from the others, so that each role and state can be tried. */
const exceptions: Record<string, Partial<Account>> = {
  '3': { lawNumber: '', sign: '' },
  '4': { roles: [roles.trial] },
  '5': { roles: [roles.officer, roles.workQuery] },
  '6': { state: 'auditing' },
  '7': { state: 'refused', reason: '执法证号与登记信息不符' },
  '8': { state: 'pcOnly' },
  '10': { roles: [roles.officer, roles.approver, roles.unitAdmin] },
}

export const accounts = collection<Account>('accounts', () =>
  sampleNames.map((name, index) => ({ ...sampleAccount(name, index), ...exceptions[index + 1] })),
)

export const sessions = collection<Session>('sessions', () => [])

const SESSION_LASTS = 30 * 24 * 60 * 60_000
const isExpired = (session: Session) => Date.now() - session.since > SESSION_LASTS

export function accountOf(token: string) {
  const session = token ? sessions.get(token) : undefined
  const account = session && !isExpired(session) ? accounts.get(session.userId) : undefined
  return account?.state === 'active' ? account : undefined
}

/** Answers the officer's token. */
export function openSession(userId: string) {
  // Expired sessions don't vanish by themselves, so those of the officer are removed here.
  endSessions(userId, isExpired)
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

/**
 * Ends all the officer's logins too, as somebody may have known the old password. Only the login whose token is
 * `keepsLogin`, from which he changed it, goes on.
 */
export function changePassword(id: string, passwordHash: string, { keepsLogin = '' } = {}) {
  transaction(() => {
    accounts.save({ id, passwordHash })
    endSessions(id, (session) => session.id !== keepsLogin)
  })
}

export function hasRole(account: Account, enName: string) {
  return account.roles.some((role) => role.enName === enName)
}

/** What officers may read of an account. */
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

/** The id of an officer's department. Without one he stands directly below his unit. */
export const officeIdOf = ({ departmentId, unitId }: Account) => departmentId || unitId

/** The officer himself is included. */
export function activeUnitOfficers(account: Account) {
  return accounts.filter((one) => one.unitId === account.unitId && one.state === 'active')
}

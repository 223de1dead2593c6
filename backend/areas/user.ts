import { userApi } from '@/api/user'
import { orgPeopleApi, type Person } from '@/api/orgPeople'
import { commonApi } from '@/api/common'
import { answer, page, refuse } from '../server/answer'
import { collection } from '../server/collection'
import { areFileStoreAddresses } from '../server/files'
import { isTrialAccount, requireSameUnit, requireSameUnitOrSent, requireOwn } from '../server/rights'
import { accounts, activeUnitOfficers, officeIdOf, userRecord, type Account } from './accounts'
import { dictionaries } from './dictionaries'
import { takeCheckedCode } from './smsCodes'
import { isSentBy } from './file'
import { departments } from './units'
import { colleaguesSentWith } from './workPlan/plans'

answer(userApi.getUserInfo, ({ user }) => {
  const record = userRecord(user)
  return { user: record, role: user.roles, userInfo: record.userInfoDTO ?? {}, currentTenantId: '1' }
})
answer(userApi.getMenus, () => ({ dictList: dictionaries }))

answer(userApi.getUserList, ({ params, user }) => {
  if (params['companyDTO.id']) requireSameUnit({ unitId: params['companyDTO.id'] }, user)
  return page(activeUnitOfficers(user).map(userRecord), params)
})
answer(userApi.appUserList, ({ params, user }) =>
  activeUnitOfficers(user)
    .filter((one) => one.name.includes(params.name))
    .map(userRecord),
)

answer(userApi.saveInfo, ({ params, user, deviceCode }) => {
  // Officers change only their own account: that with their own id.
  requireOwn(accounts.get(params.id) ?? refuse('帐号不存在'), user, 'id')
  const { mobile, name, email, photo, postIdList, officeDTO, userInfoDTO } = params
  if (officeDTO) requireSameUnit(departments.get(officeDTO.id) ?? refuse('部门不存在'), user)
  if (!areFileStoreAddresses(photo ?? '')) refuse('图片地址有误')
  // A new mobile number is proved by a code.
  if (mobile && mobile !== user.mobile) {
    if (accounts.find((one) => one.mobile === mobile)) refuse('该手机号已被使用', 'A0150')
    if (!takeCheckedCode(mobile, 'MODIFY_MOBILE', deviceCode)) refuse('请先验证新手机号')
  }
  accounts.save({
    id: user.id,
    mobile,
    name,
    email,
    photo,
    postIds: postIdList,
    departmentId: officeDTO?.id,
    businessSpeciality: userInfoDTO?.businessSpeciality,
    lawNumber: userInfoDTO?.lawNumber,
  })
})

answer(userApi.saveLawNumber, ({ params, user }) => {
  for (const { id, lawNumber } of params.userDTOList) {
    if (!lawNumber.trim()) refuse('请输入执法证号')
    // The colleague may belong to another unit, if both are sent to do the same task.
    const account = requireSameUnitOrSent(accounts.get(id), colleaguesSentWith(id), user)
    // A colleague's missing number may be filled in, but never changed.
    if (id !== user.id && account.lawNumber && account.lawNumber !== lawNumber)
      refuse(`${account.name}已有执法证号`)
  }
  params.userDTOList.forEach(({ id, lawNumber }) => accounts.save({ id, lawNumber }))
})
/**
 * Stores how an officer has answered when the app asked for his missing certificate number or signature: with the
 * number, or by putting the question off for a week.
 */
answer(userApi.saveUserWeek, ({ params, user }) => {
  const putOffAt = Number(params.isHideForWeek) === 1 ? new Date().toISOString() : undefined
  // What is undefined stays as it is stored. The app adds the week to `putOffAt`.
  accounts.save({ id: user.id, lawNumber: params.lawNumber || undefined, hideUntilNextWeek: putOffAt })
})
answer(userApi.usersetSign, ({ params, user }) => {
  const { sign } = params
  // Only a picture that the officer sent himself: nobody may take over another officer's signature.
  if (sign && sign !== user.sign && !isSentBy(sign, user)) refuse('图片地址有误')
  accounts.save({ id: user.id, sign })
})
answer(userApi.setFontSize, ({ params, user }) => {
  accounts.save({ id: user.id, fontSize: params.fontSize })
})

/** Answers whether the account only tries the app out. */
answer(commonApi.isReviewRole, ({ params }) => {
  const account = accounts.find((one) => one.loginName === params.loginName)
  return !!account && isTrialAccount(account)
})

/** An officer as lists of people show him. */
export function personRecord(account: Account): Person {
  const { id, name, mobile, photo, postNameStr } = userRecord(account)
  return {
    id,
    name,
    mobile,
    phone: account.phone,
    lawNumber: account.lawNumber,
    photo,
    postNameStr,
    parentIds: [account.unitId, account.departmentId].filter(Boolean).join(),
  }
}

/** Answers the departments of a unit or the people of a department: `officeId` may name either. */
answer(orgPeopleApi.appQueryDeptAndPersonPart, ({ params, user }) => {
  const people = activeUnitOfficers(user)
  return {
    departList: departments
      .filter((one) => one.unitId === params.officeId)
      .map(({ id, name }) => ({
        id,
        name,
        peopleCount: people.filter((one) => one.departmentId === id).length,
      })),
    peopleList: people.filter((one) => officeIdOf(one) === params.officeId).map(personRecord),
  }
})
answer(orgPeopleApi.appQueryPersonByOffice, ({ params, user }) =>
  activeUnitOfficers(user)
    .filter((one) => [one.unitId, one.departmentId].includes(params.officeId))
    .map(personRecord),
)
answer(orgPeopleApi.appQueryAllByCompany, ({ params, user }) =>
  activeUnitOfficers(user)
    .filter((one) => one.name.includes(params.searchKey))
    .map(personRecord),
)

/** A group of colleagues that an officer has put together, to choose them at once. */
interface Group {
  id: string
  name: string
  userId: string
  memberIds: string[]
}
const groups = collection<Group>('userGroups', () => [
  { id: '1', name: '种子市场联合检查组', userId: '1', memberIds: ['2', '3', '5'] },
  { id: '2', name: '秋季农资打假专班', userId: '1', memberIds: ['2', '9', '10'] },
])
answer(orgPeopleApi.getCustomize, ({ user }) =>
  groups
    .filter((group) => group.userId === user.id)
    .map(({ name, memberIds }) => ({
      groupName: name,
      deptOrUserDTOList: memberIds.flatMap((memberId) => accounts.get(memberId) ?? []).map(personRecord),
    })),
)

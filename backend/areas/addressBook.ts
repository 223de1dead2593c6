import { addressBookApi, type AddressBookEntry } from '@/api/addressBook'
import { answer } from '../server/answer'
import { colleagues, hasRole, roles, type Account } from './accounts'
import { departments, posts } from './units'

/** The first character of each letter in the order of pronunciation; I, U and V begin no syllable. */
const firsts = [...'阿八嚓哒妸发旮哈讥咔垃痳拏噢妑七呥扨它穵夕丫帀']
const letters = [...'ABCDEFGHJKLMNOPQRSTWXYZ']
const { compare } = new Intl.Collator('zh-CN-u-co-pinyin')

function firstLetter(name: string) {
  const first = name.trim().charAt(0).toUpperCase()
  if (/[A-Z]/.test(first)) return first
  if (!/\p{Script=Han}/u.test(first)) return '#'
  return letters[firsts.findLastIndex((one) => compare(one, first) <= 0)] ?? '#'
}

function entry(account: Account): AddressBookEntry {
  const { name, phone, mobile, departmentId, postIds } = account
  return {
    name,
    isCompanyAdmin: hasRole(account, roles.unitAdmin.enName) ? 1 : 0,
    officeDTO: departments.get(departmentId),
    postDTO: posts.find((post) => post.id === postIds[0]),
    phone,
    mobile,
  }
}

const sorted = (user: Account) => colleagues(user).sort((a, b) => compare(a.name, b.name))

answer(addressBookApi.phoneList, ({ user }) => {
  const people = sorted(user)
  return [...letters, '#']
    .map((letter) => ({
      firstLetter: letter,
      data: people.filter((one) => firstLetter(one.name) === letter).map(entry),
    }))
    .filter((group) => group.data.length)
})
answer(addressBookApi.phoneListByDept, ({ user }) => {
  const people = sorted(user)
  return departments
    .filter((one) => one.unitId === user.unitId)
    .map(({ id, name }) => ({
      officeName: name,
      data: people.filter((one) => one.departmentId === id).map(entry),
    }))
})
const found = (user: Account, key: string) => sorted(user).filter((one) => one.name.includes(key.trim()))
answer(addressBookApi.phoneListBySearch, ({ params, user }) => found(user, params.searchKey).map(entry))
answer(addressBookApi.phoneListNames, ({ params, user }) =>
  found(user, params.searchKey).map(({ name }) => ({ label: name })),
)

import { addressBookApi, type AddressBookEntry } from '@/api/addressBook'
import { answer } from '../server/answer'
import { activeUnitOfficers, hasRole, officeIdOf, roles, type Account } from './accounts'
import { departments, posts, units } from './units'

/** The groups of the address book. A name in Latin letters may begin with any letter. */
const groupLetters = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ#']
/** The letters with which Chinese syllables begin: none begins with I, U or V. */
const syllableLetters = [...'ABCDEFGHJKLMNOPQRSTWXYZ']
/** For each of these letters the character that comes first in the order of pronunciation. */
const firstCharacters = [...'吖丷嚓咑妸发旮哈丌咔垃呣拏喔妑七呥仨他屲夕丫帀']
const { compare } = new Intl.Collator('zh-CN-u-co-pinyin')
/** Characters that are read otherwise as a surname than elsewhere, with the letter under which officers look for it. */
const surnameLetters: Record<string, string | undefined> = {
  曾: 'Z',
  单: 'S',
  解: 'X',
  仇: 'Q',
  区: 'O',
  查: 'Z',
  翟: 'Z',
}

function firstLetter(name: string) {
  const first = name.trim().charAt(0).toUpperCase()
  if (/[A-Z]/.test(first)) return first
  if (!/\p{Script=Han}/u.test(first)) return '#'
  const index = firstCharacters.findLastIndex((one) => compare(one, first) <= 0)
  return surnameLetters[first] ?? syllableLetters[index] ?? '#'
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

const sortedColleagues = (user: Account) => activeUnitOfficers(user).sort((a, b) => compare(a.name, b.name))

answer(addressBookApi.phoneList, ({ user }) => {
  const people = sortedColleagues(user)
  return groupLetters
    .map((letter) => ({
      firstLetter: letter,
      data: people.filter((one) => firstLetter(one.name) === letter).map(entry),
    }))
    .filter((group) => group.data.length)
})
answer(addressBookApi.phoneListByDept, ({ user }) => {
  const people = sortedColleagues(user)
  // The unit itself is listed only if somebody stands directly below it.
  const unit = people.some((one) => !one.departmentId) ? [units.get(user.unitId)!] : []
  const ownDepartments = departments.filter((one) => one.unitId === user.unitId)
  return [...unit, ...ownDepartments].map(({ id, name }) => ({
    officeName: name,
    data: people.filter((one) => officeIdOf(one) === id).map(entry),
  }))
})
const searchByName = (user: Account, key: string) =>
  sortedColleagues(user).filter((one) => one.name.includes(key.trim()))
answer(addressBookApi.phoneListBySearch, ({ params, user }) =>
  searchByName(user, params.searchKey).map(entry),
)
answer(addressBookApi.phoneListNames, ({ params, user }) =>
  searchByName(user, params.searchKey).map(({ name }) => ({ label: name })),
)

import { expect, it } from 'vitest'
import { addressWithAreaNames, areNamesakes, birthdayFits, PERSON, UNIT } from './checkObject'

it.each([
  ['690101198603152X17', '1986-03-15', true],
  ['690101198603152X17', '1986-03-16', false],
  ['690101198603152X17', '1986-03-15 00:00:00', true],
  ['690101860315217', '1986-03-15', true],
  ['690101860315217', '1986-04-15', false],
  ['69010119860315217', '1999-01-01', true],
])('%s and %s', (idCard, birthday, fits) => expect(birthdayFits(idCard, birthday)).toBe(fits))

it.each([
  ['3组', '禾川省青穗市东篱区3组'],
  ['东篱区3组', '禾川省青穗市东篱区3组'],
  ['沿江省道305旁市场', '禾川省青穗市东篱区沿江省道305旁市场'],
  ['南环路省种子公司门市部', '禾川省青穗市东篱区南环路省种子公司门市部'],
  ['上海市场12号', '禾川省青穗市东篱区上海市场12号'],
  ['江苏省南京市玄武区8号', '江苏省南京市玄武区8号'],
  ['广西壮族自治区百色市8号', '广西壮族自治区百色市8号'],
  ['北京市海淀区8号', '北京市海淀区8号'],
  ['', ''],
])('the address %s in an area', (address, whole) =>
  expect(addressWithAreaNames(['禾川省', '青穗市', '东篱区'], address)).toBe(whole),
)

const person = { enterpriseNature: PERSON, personBirthday: '1976-07-16', personIdcard: '690105197607160076' }
const unit = { enterpriseNature: UNIT, unitLegalPerson: '罗满仓', unitCreditCode: '690105600012345' }
it.each([
  ['of another birthday', person, { personBirthday: '1972-01-10', personIdcard: '690105197201100284' }, true],
  [
    'whose birthday is corrected',
    person,
    { personBirthday: '1976-07-11', personIdcard: '690105197607110076' },
    false,
  ],
  [
    'whose number was stored with a small letter, and whose birthday is corrected',
    { ...person, personIdcard: '69010519760716007x' },
    { personBirthday: '1976-08-11', personIdcard: '69010519760811007X' },
    false,
  ],
  [
    'whose number was unknown',
    { ...person, personIdcard: '未提供' },
    { ...person, personBirthday: '1980-01-01' },
    false,
  ],
  ['with a new licence', unit, { unitLegalPerson: '白禾', unitCreditCode: '91690001MA0000001X' }, false],
])('a party of the same name %s', (_, party, change, isOther) =>
  expect(areNamesakes(party, { ...party, ...change })).toBe(isOther),
)

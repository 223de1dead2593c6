import { expect, it } from 'vitest'
import { birthdayFits } from './checkObject'

it.each([
  ['690101198603152X17', '1986-03-15', true],
  ['690101198603152X17', '1986-03-16', false],
  ['690101198603152X17', '1986-03-15 00:00:00', true],
  ['690101860315217', '1986-03-15', true],
  ['690101860315217', '1986-04-15', false],
  ['69010119860315217', '1999-01-01', true],
])('%s and %s', (idCard, birthday, fits) => expect(birthdayFits(idCard, birthday)).toBe(fits))

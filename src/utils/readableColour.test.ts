import { expect, test } from 'vitest'
import { readableColour } from './readableColour'

test.each([
  ['#2F80D1', '#256cb1'],
  ['#ffffff', '#676767'],
  ['#1b2432', '#1b2432'],
  ['teal', 'teal'],
])('%s is shown as %s', (colour, shown) => expect(readableColour(colour)).toBe(shown))

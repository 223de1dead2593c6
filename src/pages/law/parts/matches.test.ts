import { expect, it } from 'vitest'
import { articleAnchor } from '@/rules/articleAnchor'
import { nextMatch, previousMatch } from './matches'

it('the arrows of a search in a law lead to the first match of each article, and at the end to the last match', () => {
  // The article of each match.
  const matches = ['a', 'a', 'b', 'c', 'c', 'c']
  /** The matches to which the steps lead, until a step leads no further. */
  function walk(step: typeof nextMatch, from: number) {
    const places: number[] = []
    let place = from
    let nextPlace = step(matches, place)
    while (nextPlace !== place) {
      places.push(nextPlace)
      place = nextPlace
      nextPlace = step(matches, place)
    }
    return places
  }
  expect(walk(nextMatch, 0)).toEqual([2, 3, 5])
  expect(walk(previousMatch, 5)).toEqual([3, 2, 0])
})

it.each([
  ['1.2（一）', '1A2B一C'],
  ['《总则》.3', 'D总则EA3'],
])('the anchor of article %s within its law is %s', (code, anchor) =>
  expect(articleAnchor(code)).toBe(anchor),
)

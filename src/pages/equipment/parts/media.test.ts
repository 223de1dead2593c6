import { expect, it } from 'vitest'
import { mediaOf } from './media'

it.each([
  ['a.mp4,a.png,b.png,c.png', [['a.mp4', 'a.png']], ['b.png', 'c.png']],
  [
    'a.mp4,a.png,b.mp4,b.png',
    [
      ['a.mp4', 'a.png'],
      ['b.mp4', 'b.png'],
    ],
    [],
  ],
  ['a.png,b.mp4', [['b.mp4', undefined]], ['a.png']],
  ['', [], []],
])('%s', (files, videos, pictures) => {
  const media = mediaOf({ files })
  expect(media.videos.map((one) => [one.path, one.poster])).toEqual(videos)
  expect(media.pictures).toEqual(pictures)
})

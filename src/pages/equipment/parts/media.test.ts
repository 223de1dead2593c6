import { expect, it } from 'vitest'
import { mediaOf } from './media'

// The picture right behind a video is its poster, and doesn't count as a picture of its own.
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
])('the files "%s" are shown as videos with posters, and as pictures', (files, videos, pictures) => {
  const media = mediaOf({ files })
  expect(media.videos.map((one) => [one.path, one.poster])).toEqual(videos)
  expect(media.pictures).toEqual(pictures)
})

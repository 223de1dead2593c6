/*
 * Serves a fixed list of lessons, built once at load from the sample data, to the paged list, the
 * title suggestions and the query by id. While a record is built, its file is registered under the
 * same filename that the record carries, with a maker picked by extension.
 */
import { readFileSync } from 'node:fs'
import { classRoomApi, type ClassRoomRecord } from '@/api/classRoom'
import { makePdf } from '../documents/pdf'
import { drawPicture } from '../documents/pictures'
import { lessons } from '../sample/classRoom'
import { answer, page, refuse } from '../server/answer'
import { lazyFile } from '../server/files'
import { shareSearchesAmongOfficers } from '../server/history'
import { lawTypes } from './lawType'

const sampleVideo = new URL('../sample/media/demo.mp4', import.meta.url)
const RATE = 8000

/**
 * A WAV file with two seconds of a sinking tone. Its head has 44 bytes and says: plain samples, one channel, the rate,
 * eight bits a sample. Then comes one byte for each sample.
 */
function recording() {
  const length = RATE * 2
  const sound = Buffer.alloc(44 + length, 128)
  sound.write('RIFF')
  // This field counts the bytes that follow it, so the first 8 of the file are left out: 44 +
  // 16000 - 8 = 16036.
  sound.writeUInt32LE(36 + length, 4)
  sound.write('WAVEfmt ', 8)
  sound.writeUInt32LE(16, 16)
  sound.writeUInt16LE(1, 20)
  sound.writeUInt16LE(1, 22)
  sound.writeUInt32LE(RATE, 24)
  sound.writeUInt32LE(RATE, 28)
  sound.writeUInt16LE(1, 32)
  sound.writeUInt16LE(8, 34)
  sound.write('data', 36)
  sound.writeUInt32LE(length, 40)
  // Samples swing around 128, the silence of eight-bit sound, between 78 and 178, so they fit a
  // byte. After t seconds the pitch is 500 - 200t hertz: 500 at the start, 100 at the end.
  for (let i = 0; i < length; i++)
    sound[44 + i] = 128 + 50 * Math.sin((i / RATE) * 2 * Math.PI * (500 - i / 80))
  return sound
}

/** How the file of a lesson is made, by its extension. */
const makers: Record<string, (title: string, points: string[]) => Buffer | Promise<Buffer>> = {
  pdf: (title, points) => makePdf({ title, blocks: points.map((text) => ({ text, indent: true })) }),
  png: (title) => drawPicture(title, '#2e7d4f', 750, 500),
  mp4: () => readFileSync(sampleVideo),
  wav: recording,
  txt: (title, points) => Buffer.from([title, ...points].join('\n')),
}

/**
 * Ids and filenames follow the position in the sample list, so a lesson inserted in the middle
 * renumbers those after it.
 */
const records = lessons.map(([title, type, date, extension, points = ''], index): ClassRoomRecord => {
  const filename = `classRoom/${index + 1}.${extension}`
  lazyFile(filename, `${title}.${extension}`, () => makers[extension](title, points.split('|')))
  const lawType = lawTypes.find((one) => one.code === type)
  return {
    classRoomId: String(index + 1),
    title,
    lawType: { shortName: lawType?.shortName ?? '综合' },
    createTime: `${date} 09:00:00`,
    filename,
  }
})

shareSearchesAmongOfficers('ClassRoomSearchHistory', { examples: ['笔录', '标签', '裁量基准', '抽样'] })

/**
 * Without a key every lesson matches, because any title includes the empty text.
 */
const search = (key = '') => records.filter((one) => one.title.includes(key.trim()))

answer(classRoomApi.list, ({ params }) => page(search(params.searchKey), params))
answer(classRoomApi.link, ({ params }) => search(params.searchKey).map(({ title }) => ({ label: title })))
answer(
  classRoomApi.queryById,
  ({ params }) => records.find((one) => one.classRoomId === params.classRoomId) ?? refuse('课件不存在'),
)

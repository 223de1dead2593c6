import {
  BUSINESS_LICENCE,
  IDENTITY_CARD,
  recognitionApi,
  type CardType,
  type RecognisedCard,
} from '@/api/recognition'
import { isUnit, partyCreditCode, partyName, responsiblePerson } from '@/rules/checkObject'
import { drawCard } from '../documents/card'
import { readCode } from '../documents/readCode'
import { times } from '../sample/tools'
import { answer, refuse, type SentFile } from '../server/answer'
import { addRoutes } from '../server/routes'
import { sendPage } from '../server/standIn'
import { sampleObject, type CheckObject } from './checkObject'

/**
 * This file stands in for text recognition: it reads the code on sample cards, which "/stand-in/cards" shows, and
 * nothing on any other picture.
 */

/** The cards that can be recognised. `fields` says for each field of the answer how it is called on the card. */
const kinds = {
  A: {
    title: '居民身份证',
    fields: {
      realName: '姓名',
      sex: '性别',
      minZu: '民族',
      birthDate: '出生',
      addressDesc: '住址',
      identityCode: '公民身份号码',
    },
  },
  B: {
    title: '营业执照',
    fields: { unitName: '名称', legalPerson: '法定代表人', address: '住所', creditCode: '统一社会信用代码' },
  },
} satisfies Record<CardType, { title: string; fields: { [K in keyof RecognisedCard]: string } }>

/** The type of the sample picture that holds plain text. */
const TEXT = 'T'
const sampleText = [
  '处罚裁量说明',
  '当事人首次违法，货值金额不足一千元，',
  '且主动召回全部产品，可以从轻处罚。',
]
const DIVIDER = '|'

/** The values on a sample card of this type; nothing for any other picture. */
export async function readSampleCard(file: SentFile | undefined, type: string) {
  const code = file && (await readCode(file.bytes))
  const [cardType, ...values] = (code ?? '').split(DIVIDER)
  return cardType === type ? values : undefined
}

answer(recognitionApi.card, async ({ params, file }) => {
  const { title, fields } = kinds[params.type as CardType] ?? refuse('证件类型有误')
  const values = (await readSampleCard(file, params.type)) ?? refuse(`未识别到${title}信息，请重新拍摄`)
  // The card's code holds the values in the order of these fields.
  return Object.fromEntries(Object.keys(fields).map((field, i) => [field, values[i]]))
})

answer(recognitionApi.extractWord, async ({ file }) => {
  const lines = (await readSampleCard(file, TEXT)) ?? refuse('未识别到文字，请重新拍摄')
  return lines.join('\n')
})

function identityCardOf(person: CheckObject): RecognisedCard {
  return {
    realName: person.personUsername,
    sex: person.personSex === '2' ? '女' : '男',
    minZu: person.personNation,
    birthDate: person.personBirthday,
    addressDesc: person.areaDesc + person.personAddress,
    identityCode: person.personIdcard,
  }
}

function licenceOf(party: CheckObject): RecognisedCard {
  return {
    unitName: partyName(party),
    legalPerson: responsiblePerson(party),
    address: party.areaDesc + (isUnit(party) ? party.unitAddress : party.personAddress),
    creditCode: partyCreditCode(party),
  }
}

/** A card with these entries, and a code that holds its type and values for `readSampleCard()`. */
function drawSample(type: string, title: string, entries: (readonly [label: string, value: string])[]) {
  const lines = entries.map(([label, value]) => `${label}  ${value}`)
  const values = entries.map(([, value]) => value)
  return drawCard(title, lines, [type, ...values].join(DIVIDER))
}

function drawOfficialCard(type: CardType, card: RecognisedCard) {
  const { title, fields } = kinds[type]
  const entries = Object.entries(fields) as [keyof RecognisedCard, string][]
  return drawSample(
    type,
    title,
    entries.map(([field, label]) => [label, card[field] ?? '']),
  )
}

/** The pictures to try recognition with, each drawn when somebody asks for it. */
const samples: Record<string, () => Promise<Buffer>> = {
  text: () => drawCard('文字样张', sampleText, [TEXT, ...sampleText].join(DIVIDER)),
}
// Drawn from the samples, not from the stored check objects: these pictures are shown without a login.
times(8, sampleObject).forEach((party, index) => {
  samples[index + 1] = () =>
    party.personIdcard
      ? drawOfficialCard(IDENTITY_CARD, identityCardOf(party))
      : drawOfficialCard(BUSINESS_LICENCE, licenceOf(party))
})

/** Another area adds a picture to try its own recognition with. */
export function addSampleCard(id: string, ...card: Parameters<typeof drawSample>) {
  samples[id] = () => drawSample(...card)
}

addRoutes((app) => {
  app.get<{ Params: { id: string } }>('/stand-in/cards/:id', async ({ params }, reply) =>
    samples[params.id] ? reply.type('image/png').send(await samples[params.id]()) : reply.code(404).send(),
  )
  app.get('/stand-in/cards', async (_, reply) => {
    const pictures = Object.keys(samples).map(
      (id) => `<img src="cards/${id}" alt="" style="width:100%;max-width:480px">`,
    )
    const body = `<p>下载或拍摄以下图片，用于试用识别功能。</p>${pictures.join('')}`
    return sendPage(reply, '证件与文字样张（供识别试用）', body)
  })
})

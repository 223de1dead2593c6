import { ok, type Envelope } from '@/api/operation'
import { recognitionApi, type CardType, type RecognisedCard } from '@/api/recognition'
import { tip, withLoading } from '@/utils/tipTool'
import { choosePictures } from './choosePictures'

const CARD_REASON =
  '请授权使用相机，以便识别营业执照或身份证中的文字信息。您的照片仅用于自动识别，不会存储或用于其他用途。'
const TEXT_REASON =
  '我们需要获取相机权限，以便拍摄照片并识别其中的文字内容。您的照片仅用于文字识别，不会保存或用于其他用途。'

/** What a photo says that the officer takes or picks; nothing when he gives none or it can't be read, which he is told. */
async function read<A>(
  wish: { why: string; card?: boolean },
  recognise: (file: File) => Promise<Envelope & { data?: A }>,
): Promise<A | undefined> {
  const [file] = (await choosePictures(wish)).pictures
  if (!file) return undefined
  const reply = await withLoading(recognise(file), '正在识别...')
  if (ok(reply)) return reply.data
  if (!reply.officerKnows) tip(reply.msg || '识别失败')
  return undefined
}

/** Reads an identity card ("A") or a business licence ("B"). */
export function recogniseCard(type: CardType): Promise<RecognisedCard | undefined> {
  return read({ why: CARD_REASON, card: true }, async (file) => {
    const reply = await recognitionApi.card({ file, type })
    // Of a card that can't be read some services answer nothing, as a success.
    return ok(reply) && !Object.values(reply.data ?? {}).some(Boolean) ? { failed: true } : reply
  })
}

/** Lets the back end read a photo into one of its records; whether it has. */
export async function readPhotoIntoRecord(identify: (file: File) => Promise<Envelope>) {
  let done = false
  await read({ why: TEXT_REASON }, async (file) => {
    const reply = await identify(file)
    done = ok(reply)
    return reply
  })
  return done
}

/** A photo with the text in it, its lines divided by line breaks. */
export async function readPhoto() {
  let picture: File | undefined
  const text = await read({ why: TEXT_REASON }, async (file) => {
    const reply = await recognitionApi.extractWord({ file: (picture = file) })
    // Of a photo without a text some services answer nothing.
    return ok(reply) ? { ...reply, data: reply.data ?? '' } : reply
  })
  return text === undefined ? undefined : { picture: picture!, text }
}

export const recogniseText = async () => (await readPhoto())?.text

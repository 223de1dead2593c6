import { ok, type Envelope } from '@/api/operation'
import { recognitionApi, type CardType, type RecognisedCard } from '@/api/recognition'
import { tipFailure } from '@/services/operations'
import { withLoading } from '@/utils/tipTool'
import { choosePictures } from './choosePictures'

const CARD_REASON =
  '请授权使用相机，以便识别营业执照或身份证中的文字信息。您的照片仅用于自动识别，不会存储或用于其他用途。'
const TEXT_REASON =
  '我们需要获取相机权限，以便拍摄照片并识别其中的文字内容。您的照片仅用于文字识别，不会保存或用于其他用途。'

/**
 * Lets the officer take or choose a photo and has it read by `recognise`. Undefined if he gives none, or if it can't be
 * read; he is told of that.
 */
async function askAndRead<A>(
  request: { why: string; cutToCard?: boolean },
  recognise: (file: File) => Promise<Envelope & { data?: A }>,
): Promise<A | undefined> {
  const [file] = (await choosePictures(request)).pictures
  if (!file) return undefined
  const reply = await withLoading(recognise(file), '正在识别...')
  if (ok(reply)) return reply.data
  tipFailure(reply, '识别失败')
  return undefined
}

/** Reads an identity card ("A") or a business licence ("B"). */
export function recogniseCard(type: CardType): Promise<RecognisedCard | undefined> {
  return askAndRead({ why: CARD_REASON, cutToCard: true }, async (file) => {
    const reply = await recognitionApi.card({ file, type })
    // Some services answer a success without any data for a card that they can't read.
    const isEmpty = !Object.values(reply.data ?? {}).some(Boolean)
    return ok(reply) && isEmpty ? { failed: true } : reply
  })
}

/** Lets the back end read a photo and save what it has read in a record. True if that is done. */
export async function readPhotoIntoRecord(identify: (file: File) => Promise<Envelope>) {
  let done = false
  await askAndRead({ why: TEXT_REASON }, async (file) => {
    const reply = await identify(file)
    done = ok(reply)
    return reply
  })
  return done
}

/** Lets the officer take or choose a photo. Answers it with the text that stands on it, line by line. */
export async function readPhoto() {
  let picture: File | undefined
  const text = await askAndRead({ why: TEXT_REASON }, async (file) => {
    picture = file
    const reply = await recognitionApi.extractWord({ file })
    // For a photo without text some services answer no data.
    return ok(reply) ? { ...reply, data: reply.data ?? '' } : reply
  })
  return text === undefined ? undefined : { picture: picture!, text }
}

export const recogniseText = async () => (await readPhoto())?.text

import { voiceApi } from '@/api/voice'
import { answer, refuse } from '../server/answer'

const MOST_BYTES = 4 * 1024 * 1024

/**
 * Stands in for speech recognition: it answers how many seconds were spoken, or the text that a test sets.
 */
answer(voiceApi.voiceDiscern, ({ file }) => {
  if (!file?.bytes.length) refuse('没有录音')
  if (file.bytes.length > MOST_BYTES) refuse('音频文件过长', 'A0702')
  return process.env.HEARD_TEXT ?? `（模拟识别：${Math.max(1, Math.round(file.bytes.length / 8000))}秒语音）`
})

import { voiceApi } from '@/api/voice'
import { answer, refuse } from '../server/answer'

const MOST_BYTES = 4 * 1024 * 1024
/** A rough measure for the length of a recording. */
const BYTES_PER_SECOND = 8000

/** Stands in for speech recognition: it only answers how many seconds were spoken. */
answer(voiceApi.voiceDiscern, ({ file }) => {
  if (!file?.bytes.length) refuse('没有录音')
  if (file.bytes.length > MOST_BYTES) refuse('音频文件过长', 'A0702')
  const seconds = Math.max(1, Math.round(file.bytes.length / BYTES_PER_SECOND))
  return `（模拟识别：${seconds}秒语音）`
})

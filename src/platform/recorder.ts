import { testAnswer } from './answers'

export interface Recording {
  /** MP3. */
  file: File
  seconds: number
}

interface RecordingWish {
  maxSeconds: number
  /** The recording is done: stopped, at its limit, or cut short because a call took the microphone. */
  onEnd(recording: Recording): void
  /** There is none: the microphone is refused or missing, or another recording is running. */
  onError(why: 'refused' | 'missing' | 'busy'): void
}

interface Running {
  finish(): void
  discard(): void
}

/** There is one microphone, and so one recording at a time. */
let running: Running | undefined

/**
 * True when the recording has begun. Whoever stops it before that, as with a short tap, gets neither an end
 * nor an error.
 */
export async function startRecording({ maxSeconds, onEnd, onError }: RecordingWish): Promise<boolean> {
  if (running) {
    onError('busy')
    return false
  }
  const giveUp = () => (running = undefined)
  const recording: Running = { finish: giveUp, discard: giveUp }
  running = recording
  try {
    if (testAnswer('microphone')) throw new DOMException('', 'NotAllowedError')
    const [{ Mp3Encoder }, { openMicrophone }] = await Promise.all([
      import('@breezystack/lamejs'),
      import('./microphone'),
    ])
    const microphone = await openMicrophone()
    if (running !== recording) {
      microphone.close()
      return false
    }

    const encoder = new Mp3Encoder(1, microphone.sampleRate, 48)
    const parts: Uint8Array<ArrayBuffer>[] = []
    let samples = 0
    recording.discard = () => {
      microphone.close()
      if (running === recording) running = undefined
    }
    recording.finish = () => {
      if (running !== recording) return
      recording.discard()
      const content = [...parts, new Uint8Array(encoder.flush())]
      const file = new File(content, `${Date.now()}.mp3`, { type: 'audio/mpeg' })
      onEnd({ file, seconds: samples / microphone.sampleRate })
    }
    microphone.onLost = recording.finish
    microphone.onFrame = (frame) => {
      if (running !== recording) return
      // Encoded as it comes, so that stopping takes no time.
      parts.push(new Uint8Array(encoder.encodeBuffer(frame)))
      samples += frame.length
      if (samples >= maxSeconds * microphone.sampleRate) recording.finish()
    }
    return true
  } catch (error) {
    if (running === recording) {
      running = undefined
      onError((error as Error).name === 'NotAllowedError' ? 'refused' : 'missing')
    }
    return false
  }
}

/** Ends the running recording and hands it over; without one, nothing happens. */
export function stopRecording() {
  running?.finish()
}

/** Ends the running recording and throws it away. */
export function discardRecording() {
  running?.discard()
}

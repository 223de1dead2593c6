import { testAnswer } from './answers'

export interface Recording {
  /** MP3. */
  file: File
  seconds: number
}

interface RecordingOptions {
  maxSeconds: number
  /** Is called when the recording ends: stopped, at its limit, or cut short because a call took the microphone. */
  onEnd(recording: Recording): void
  /**
   * Is called if no recording begins: the microphone is refused, or another recording is running. 'missing' stands for
   * any other reason, such as no microphone or a script that couldn't be loaded.
   */
  onError(why: 'refused' | 'missing' | 'busy'): void
}

interface RunningRecording {
  finish(): void
  discard(): void
}

/** There is one microphone, and so one recording at a time. */
let running: RunningRecording | undefined

/**
 * Starts a recording, and answers whether it has begun. If it is stopped before it has begun, as by a short tap,
 * neither `onEnd` nor `onError` is called.
 */
export async function startRecording(options: RecordingOptions): Promise<boolean> {
  const { maxSeconds, onEnd, onError } = options
  if (running) {
    onError('busy')
    return false
  }
  const cancelStart = () => {
    running = undefined
  }
  // Until the microphone is open, there is nothing to hand over or to throw away.
  const recording: RunningRecording = { finish: cancelStart, discard: cancelStart }
  running = recording
  try {
    // All that a test can set for the microphone is a refusal.
    if (testAnswer('microphone')) throw new DOMException('', 'NotAllowedError')
    const [{ Mp3Encoder }, { openMicrophone }] = await Promise.all([
      import('@breezystack/lamejs'),
      import('./microphone'),
    ])
    const microphone = await openMicrophone()
    // The officer may have stopped in the meantime.
    if (running !== recording) {
      microphone.close()
      return false
    }

    // One channel, at 48 kilobits a second.
    const encoder = new Mp3Encoder(1, microphone.sampleRate, 48)
    const parts: Uint8Array<ArrayBuffer>[] = []
    let samples = 0
    const releaseMicrophone = () => {
      microphone.close()
      if (running === recording) running = undefined
    }
    recording.discard = releaseMicrophone
    recording.finish = () => {
      if (running !== recording) return
      releaseMicrophone()
      const content = [...parts, new Uint8Array(encoder.flush())]
      const file = new File(content, `${Date.now()}.mp3`, { type: 'audio/mpeg' })
      onEnd({ file, seconds: samples / microphone.sampleRate })
    }
    microphone.onLost = recording.finish
    microphone.onBlock = (block) => {
      if (running !== recording) return
      // Each block is encoded at once, so that the officer needn't wait when he stops.
      parts.push(new Uint8Array(encoder.encodeBuffer(block)))
      samples += block.length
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

export function discardRecording() {
  running?.discard()
}

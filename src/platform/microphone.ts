/** Samples of one MP3 frame. */
const FRAME = 1152

/** Runs beside the page, so that a busy screen loses no sound. Hands over whole frames. */
const collector = `
registerProcessor('collector', class extends AudioWorkletProcessor {
  frame = new Int16Array(${FRAME})
  filled = 0
  process([[samples]]) {
    for (const sample of samples ?? []) {
      this.frame[this.filled++] = Math.max(-1, Math.min(1, sample)) * 32767
      if (this.filled < ${FRAME}) continue
      this.port.postMessage(this.frame)
      this.filled = 0
    }
    return true
  }
})`

interface Microphone {
  sampleRate: number
  /** A whole frame has been heard. */
  onFrame(frame: Int16Array): void
  /** Something else took the microphone, such as a call. */
  onLost(): void
  close(): void
}

/** Rejects when the microphone is refused or missing. */
export async function openMicrophone(): Promise<Microphone> {
  const stream = await navigator.mediaDevices.getUserMedia({ audio: { channelCount: 1 } })
  // Enough for speech, and small enough for a weak network.
  const context = new AudioContext({ sampleRate: 16_000 })
  const microphone: Microphone = {
    sampleRate: context.sampleRate,
    onFrame() {},
    onLost() {},
    close() {
      stream.getTracks().forEach((track) => track.stop())
      if (context.state !== 'closed') context.close()
    },
  }
  try {
    const address = URL.createObjectURL(new Blob([collector], { type: 'text/javascript' }))
    await context.audioWorklet.addModule(address)
    URL.revokeObjectURL(address)
    const node = new AudioWorkletNode(context, 'collector', { numberOfOutputs: 0 })
    node.port.onmessage = ({ data }) => microphone.onFrame(data as Int16Array)
    context.createMediaStreamSource(stream).connect(node)
    await context.resume()
  } catch (error) {
    microphone.close()
    throw error
  }
  // Some phones end the track, others halt the sound.
  stream.getTracks().forEach((track) => track.addEventListener('ended', () => microphone.onLost()))
  context.addEventListener('statechange', () => context.state !== 'running' && microphone.onLost())
  return microphone
}

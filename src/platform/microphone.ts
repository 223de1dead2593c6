/** How many samples are handed over at once, as a block. An MP3 frame of this sound holds half as many. */
const BLOCK_SIZE = 1152

/**
 * This script runs in a thread of its own, so that no sound is lost while the page is busy. It gathers the samples of
 * the first channel, turns them from numbers between -1 and 1 into 16 bits, and hands them over in whole blocks.
 */
const collector = `
registerProcessor('collector', class extends AudioWorkletProcessor {
  block = new Int16Array(${BLOCK_SIZE})
  filled = 0
  process([input]) {
    const [firstChannel = []] = input
    for (const sample of firstChannel) {
      this.block[this.filled++] = Math.max(-1, Math.min(1, sample)) * 32767
      if (this.filled < ${BLOCK_SIZE}) continue
      this.port.postMessage(this.block)
      this.filled = 0
    }
    return true
  }
})`

interface Microphone {
  sampleRate: number
  /** The caller sets this, and `onLost`. */
  onBlock(block: Int16Array): void
  /** Runs when something else takes the microphone, such as a call, and also after `close()`. */
  onLost(): void
  close(): void
}

/** Rejects if the officer refuses the microphone, or if there is none. */
export async function openMicrophone(): Promise<Microphone> {
  const stream = await navigator.mediaDevices.getUserMedia({ audio: { channelCount: 1 } })
  // Enough for speech, and small enough for a weak network.
  const context = new AudioContext({ sampleRate: 16_000 })
  const microphone: Microphone = {
    sampleRate: context.sampleRate,
    onBlock() {},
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
    node.port.onmessage = ({ data }) => microphone.onBlock(data as Int16Array)
    context.createMediaStreamSource(stream).connect(node)
    await context.resume()
  } catch (error) {
    microphone.close()
    throw error
  }
  // When a call takes the microphone, some phones end the track, and others halt the context.
  stream.getTracks().forEach((track) => track.addEventListener('ended', () => microphone.onLost()))
  context.addEventListener('statechange', () => {
    if (context.state !== 'running') microphone.onLost()
  })
  return microphone
}

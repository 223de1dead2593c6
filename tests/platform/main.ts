/** A page of its own for what no screen's journey can show: the phone's functions, bundled as in the app. */
import { copyText } from '@/platform/clipboard'
import { choosePlace } from '@/platform/location'
import { discardRecording, startRecording, stopRecording, type Recording } from '@/platform/recorder'
import { scanCode } from '@/platform/scanner'
import '@/style.css'

const functions = { choosePlace, copyText, discardRecording, startRecording, stopRecording, scanCode }

declare global {
  var phone: typeof functions
  /** What recordings answered, in order. */
  var heard: (Recording | string)[]
}

globalThis.phone = functions
globalThis.heard = []

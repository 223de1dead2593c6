/** A page without screens: it hands the phone's functions, bundled as in the app, to a test. */
import { copyText } from '@/platform/clipboard'
import { choosePlace } from '@/platform/location'
import { discardRecording, startRecording, stopRecording, type Recording } from '@/platform/recorder'
import { scanCode } from '@/platform/scanner'
import '@/style.css'

const functions = { choosePlace, copyText, discardRecording, startRecording, stopRecording, scanCode }

declare global {
  var phone: typeof functions
  /** The test notes here what the recorder answers: finished recordings, and why others failed. */
  var heard: (Recording | string)[]
}

globalThis.phone = functions
globalThis.heard = []

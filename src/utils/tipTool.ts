import { closeToast, setToastDefaultOptions, showLoadingToast, showToast, type ToastOptions } from 'vant'
import 'vant/es/toast/style'

// By default a toast has the role of a dialog, which would have to have a name and be answered.
setToastDefaultOptions({ role: 'status' } as ToastOptions)

/** A message stands at least so long, in milliseconds, before a loading box takes its place. */
const READING_TIME = 1200

interface Message {
  text: string
  /** From this time on a loading box may take its place. */
  replaceableFrom: number
  endsAt: number
}

/** Only one of the two is visible at a time: the message first, then the loading box. */
let message: Message | undefined
let loadingText: string | undefined
let timer: ReturnType<typeof setTimeout> | undefined

function draw() {
  clearTimeout(timer)
  const isLoading = loadingText !== undefined
  const now = Date.now()
  if (message) {
    const end = isLoading ? message.replaceableFrom : message.endsAt
    if (now < end) {
      // Like the loading box that waits behind it, the message then keeps the officer from tapping anything.
      const forbidClick = isLoading
      showToast({ message: message.text, duration: 0, wordBreak: 'break-word', position: 'top', forbidClick })
      timer = setTimeout(draw, end - now)
      return
    }
    message = undefined
  }
  if (isLoading) showLoadingToast({ message: loadingText, duration: 0, forbidClick: true })
  else closeToast()
}

function show(text: string | undefined, duration: number) {
  // The caller may still change the page or hide its loading box right after this call. The message comes after that.
  setTimeout(() => {
    const now = Date.now()
    message = { text: text || '网络异常', replaceableFrom: now + READING_TIME, endsAt: now + duration }
    draw()
  })
}

/** Without a text, it says that the network failed. */
export function tip(text?: string) {
  show(text, 2000)
}

export function tipLong(text?: string) {
  show(text, 3000)
}

export function showLoading(title = '加载中...') {
  loadingText = title
  draw()
}

/** Hides the loading box at once, even if calls of `withLoading` are still going on. */
export function hideLoading() {
  if (loadingText === undefined) return
  loadingText = undefined
  draw()
}

let runningWorks = 0

/**
 * Shows the loading box until the work has ended, unless `hideLoading` hides it before. If several works go on at once,
 * the last of them hides the box.
 */
export async function withLoading<T>(work: Promise<T> | (() => Promise<T>), title?: string): Promise<T> {
  runningWorks++
  showLoading(title)
  try {
    return await (typeof work === 'function' ? work() : work)
  } finally {
    runningWorks--
    if (runningWorks === 0) hideLoading()
  }
}

/** The loading box would keep the officer from tapping an answer. */
export async function withoutLoading<T>(askOfficer: () => Promise<T>): Promise<T> {
  const title = loadingText
  hideLoading()
  const answer = await askOfficer()
  if (runningWorks) showLoading(title)
  return answer
}

/** For a form that is opening: drawing a box that only flashes up would take as long as drawing the form. */
export function withLoadingIfSlow<T>(work: Promise<T>): Promise<T> {
  const boxTimer = setTimeout(() => withLoading(work), 150)
  return work.finally(() => clearTimeout(boxTimer))
}

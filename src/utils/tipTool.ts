import { closeToast, setToastDefaultOptions, showLoadingToast, showToast, type ToastOptions } from 'vant'
import 'vant/es/toast/style'

// Vant calls it a dialog, which would want a name and an answer.
setToastDefaultOptions({ role: 'status' } as ToastOptions)

/** How long a message stands at least, before a loading box takes its place. */
const READABLE = 1200

/** One message or loading box shows at a time. */
let message: { text: string; readable: number; ends: number } | undefined
let loading: string | undefined
let timer: ReturnType<typeof setTimeout> | undefined

function draw() {
  clearTimeout(timer)
  const now = Date.now()
  if (message && now >= (loading === undefined ? message.ends : message.readable)) message = undefined
  if (message) {
    const { text, readable, ends } = message
    // Work that has begun keeps fingers off all the same.
    const forbidClick = loading !== undefined
    showToast({ message: text, duration: 0, wordBreak: 'break-word', position: 'top', forbidClick })
    timer = setTimeout(draw, (forbidClick ? readable : ends) - now)
  } else if (loading === undefined) closeToast()
  else showLoadingToast({ message: loading, duration: 0, forbidClick: true })
}

function show(text: string | undefined, duration: number) {
  // On the next turn, so that it follows a page change or a hidden loading box of the same step.
  setTimeout(() => {
    const now = Date.now()
    message = { text: text || '网络异常', readable: now + READABLE, ends: now + duration }
    draw()
  })
}

export function tip(text?: string) {
  show(text, 2000)
}

export function tipLong(text?: string) {
  show(text, 3000)
}

export function showLoading(title = '加载中...') {
  loading = title
  draw()
}

export function hideLoading() {
  if (loading === undefined) return
  loading = undefined
  draw()
}

let working = 0

/** Shows the loading box until the last of all works under it has ended, however it ended. */
export async function withLoading<T>(work: Promise<T> | (() => Promise<T>), title?: string): Promise<T> {
  working++
  showLoading(title)
  try {
    return await (typeof work === 'function' ? work() : work)
  } finally {
    if (--working === 0) hideLoading()
  }
}

/** For a question in the middle of such work: the loading box would keep fingers off it. */
export async function withoutLoading<T>(asked: () => Promise<T>): Promise<T> {
  const title = loading
  hideLoading()
  const answer = await asked()
  if (working) showLoading(title)
  return answer
}

/**
 * For what a page asks as it opens: nothing can be tapped yet, and a box that only flashes up costs as much as
 * a form.
 */
export function withLoadingIfSlow<T>(work: Promise<T>): Promise<T> {
  const slow = setTimeout(() => withLoading(work), 150)
  return work.finally(() => clearTimeout(slow))
}

import { closeToast, setToastDefaultOptions, showLoadingToast, showToast, type ToastOptions } from 'vant'
import 'vant/es/toast/style'

// Vant calls it a dialog, which would want a name and an answer.
setToastDefaultOptions({ role: 'status' } as ToastOptions)

/** One message or loading box shows at a time, so a message ends a loading box; hiding never takes a message away. */
let loading = false

function show(text: string | undefined, duration: number) {
  // On the next turn, so that it follows a page change or a hidden loading box of the same step.
  setTimeout(() => {
    loading = false
    showToast({ message: text || '网络异常', duration, wordBreak: 'break-word' })
  })
}

export function tip(text?: string) {
  show(text, 2000)
}

export function tipLong(text?: string) {
  show(text, 3000)
}

export function showLoading(title = '加载中...') {
  loading = true
  showLoadingToast({ message: title, duration: 0, forbidClick: true })
}

export function hideLoading() {
  if (loading) closeToast()
  loading = false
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

/**
 * For what a page asks as it opens: nothing can be tapped yet, and a box that only flashes up costs as much as
 * a form.
 */
export function withLoadingIfSlow<T>(work: Promise<T>): Promise<T> {
  const slow = setTimeout(() => withLoading(work), 150)
  return work.finally(() => clearTimeout(slow))
}

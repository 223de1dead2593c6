/*
 * Adds what old web views lack besides the language itself, which core-js adds. Both are served in one file. This one
 * isn't compiled, so that it has to be written in the language of those web views.
 */
if (!('reason' in AbortSignal.prototype)) {
  const { abort } = AbortController.prototype
  AbortController.prototype.abort = function (reason) {
    if (!this.signal.aborted) this.signal.reason = reason || new DOMException('Aborted', 'AbortError')
    abort.call(this)
  }
}
if (!AbortSignal.timeout)
  AbortSignal.timeout = (time) => {
    const controller = new AbortController()
    setTimeout(() => controller.abort(new DOMException('Timed out', 'TimeoutError')), time)
    return controller.signal
  }
if (!Element.prototype.replaceChildren)
  Element.prototype.replaceChildren = function (...children) {
    this.textContent = ''
    this.append(...children)
  }

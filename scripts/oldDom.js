/* What old web views lack beside the language itself; served with core-js, as it stands here. */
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

/** Work for which nobody waits must not delay the next frame. */
export function afterDraw(run: () => unknown) {
  requestAnimationFrame(() => setTimeout(run))
}

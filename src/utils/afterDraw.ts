/**
 * Runs a function once the next frame is on the screen, so that work for which nobody waits doesn't delay it.
 */
export function afterDraw(run: () => unknown) {
  requestAnimationFrame(() => setTimeout(run))
}

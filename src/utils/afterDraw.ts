/** Runs what nobody waits for, once the frame in the making is on the screen. */
export function afterDraw(run: () => unknown) {
  requestAnimationFrame(() => setTimeout(run))
}

export function closeSplash() {}
export function launchLink(): string | undefined {
  return undefined
}
export function onBackKey(_run: () => void) {}
export function onResume(_run: () => void) {}
export function toBackground() {}

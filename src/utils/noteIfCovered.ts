/**
 * Does some work. If something else covers the app meanwhile, the phone may end the app there, and nobody would learn
 * how the work went. So `note` is called then, to keep on the phone what the next start has to know.
 */
export async function noteIfCovered<T>(work: () => Promise<T>, note: () => void): Promise<T> {
  document.addEventListener('visibilitychange', note)
  try {
    return await work()
  } finally {
    document.removeEventListener('visibilitychange', note)
  }
}

import { testAnswer } from './answers'

/** Fills the number in; the officer places the call. Of several numbers in a text, the first. */
export function dial(text: string) {
  const number = (/\+?\d[\d\s()-]*/.exec(text)?.[0] ?? '').replace(/[^\d+]/g, '')
  if (!number) return
  const dialled = testAnswer('dialled')
  if (dialled) dialled.push(number)
  else location.href = `tel:${number}`
}

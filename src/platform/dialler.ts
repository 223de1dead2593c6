import { answer } from './answers'

/** Fills the number in; the officer places the call. */
export function dial(number: string) {
  const dialled = answer('dialled')
  if (dialled) dialled.push(number)
  else location.href = `tel:${number}`
}

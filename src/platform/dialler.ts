import { testAnswer } from './answers'

/** Opens the phone's dialler with the first number in a text. The officer places the call himself. */
export function callPhone(text: string) {
  const firstNumber = /\+?\d[\d\s()（）-]*/.exec(text)?.[0]
  if (!firstNumber) return
  const number = firstNumber.replace(/[^\d+]/g, '')
  const dialled = testAnswer('dialled')
  if (dialled) dialled.push(number)
  else location.href = `tel:${number}`
}

import { isEmpty } from './dataTool'

/** Whether the codes of three neighbours rise by one each, as in "abc", "345" or "#$%". Falling ones don't count. */
function hasRisingRun(text: string) {
  for (let index = 2; index < text.length; index++) {
    const code = text.charCodeAt(index)
    if (text.charCodeAt(index - 1) === code - 1 && text.charCodeAt(index - 2) === code - 2) return true
  }
  return false
}

/** Whether the same letter, digit or underscore stands three times in a row. */
const hasTriple = (text: string) => /(\w)\1\1/.test(text)

export const validate = {
  isEmpty,
  isMobile: (text: string) => /^1\d{10}$/.test(text),
  /** The number of a contact, mobile or fixed. */
  checkPhone: (text: string) => /^[\d\-()（）]{7,14}$/.test(text),
  /** A mobile number, or one of an office with or without its area code. */
  isOfficePhone: (text: string) => /^(1[3-9]\d{9}|(0\d{2,3}-)?\d{7,8})$/.test(text),
  isEmail: (text: string) => /^[\w-]+(\.[\w-]+)*@[\w-]+(\.[\w-]{2,3}){1,2}$/.test(text),
  /** 8 to 16 digits, letters and signs, of at least two of these kinds. */
  pwdType(text: string) {
    const kinds = [/\d/, /[A-Za-z]/, /[`~!@#$%^&*]/].filter((kind) => kind.test(text))
    return /^[A-Za-z\d`~!@#$%^&*]{8,16}$/.test(text) && kinds.length >= 2
  },
  /** True for a password that must be refused, because it has a run such as "345" or "111". */
  pwdContinuous: (text: string) => hasRisingRun(text) || hasTriple(text),
  /** True for a text without a run: `checkRepeat` looks for one such as "345", `checkSame` for one such as "111". */
  checkRepeat: (text: string) => !hasRisingRun(text),
  checkSame: (text: string) => !hasTriple(text),
}

import { isEmpty } from './dataTool'

/** False when three neighbours follow each other, such as "abc" or "345". */
function checkRepeat(text: string) {
  return ![...text].some((_, i) => {
    const [a, b, c] = [0, 1, 2].map((step) => text.charCodeAt(i + step))
    return b === a + 1 && c === b + 1
  })
}

/** False when the same letter or digit stands three times in a row. */
function checkSame(text: string) {
  return !/(\w)\1\1/.test(text)
}

export const validate = {
  isEmpty,
  isMobile: (text: string) => /^1\d{10}$/.test(text),
  checkPhone: (text: string) => /^[\d\-()（）]{7,14}$/.test(text),
  /** A mobile number, or one of an office with or without its area code. */
  isOfficePhone: (text: string) => /^(1[3-9]\d{9}|(0\d{2,3}-)?\d{7,8})$/.test(text),
  isEmail: (text: string) => /^[\w-]+(\.[\w-]+)*@[\w-]+(\.[\w-]{2,3}){1,2}$/.test(text),
  pwdType: (text: string) =>
    /^[A-Za-z\d`~!@#$%^&*]{8,16}$/.test(text) &&
    [/\d/, /[A-Za-z]/, /[`~!@#$%^&*]/].filter((kind) => kind.test(text)).length >= 2,
  /** True for a run of three: a reason to refuse the password. */
  pwdContinuous: (text: string) => !checkRepeat(text) || !checkSame(text),
  checkRepeat,
  checkSame,
}

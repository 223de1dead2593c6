import { codeLinkHost } from './appConfig'

export * from './dates'
export * from './masks'
export * from './matching'
/** Checks the number ("no") of a case or a document. */
export { noCheck } from '@/rules/caseNumber'

/** Whether a text is blank, a list or record has nothing in it, or any other value is missing, 0 or false. */
export function isEmpty(value: unknown) {
  if (typeof value === 'string') return !value.trim()
  if (!value) return true
  return JSON.stringify(value) === '{}' || (value as { length?: number }).length === 0
}

export function checkMobile(text?: string) {
  return /^1(3\d|4[014-9]|5[0-35-9]|6[2567]|7[0-8]|8\d|9[0-35-9])\d{8}$/.test(text ?? '')
}

export function checkTel(text?: string) {
  return /^(0\d{2,3}-)?([2-9]\d{6,7})+(-\d{1,6})?$/.test(text ?? '')
}

/**
 * In spite of its name, this doesn't tell whether the value is a number. `number` is the value without hyphens. If it
 * begins with a zero, it also loses its leading zeros, even those behind a decimal point: "0.05" becomes ".5".
 * `tipFlag` is false if the value has such a point.
 */
export function isNumber(value: string | number) {
  let number = value
  if (typeof number === 'string' && number.length > 1 && number[0] === '0')
    number = number.replace(/\b0+/g, '')
  if (typeof number === 'string') number = number.replaceAll('-', '')
  return { tipFlag: !String(value).includes('.'), number }
}

const endingsByKind: Record<string, string[]> = {
  image: ['png', 'jpg', 'jpeg', 'bmp', 'gif'],
  txt: ['txt'],
  excel: ['xls', 'xlsx'],
  word: ['doc', 'docx'],
  pdf: ['pdf'],
  ppt: ['ppt', 'pptx'],
  video: ['mp4', 'm2v', 'mkv', 'rmvb', 'wmv', 'avi', 'flv', 'mov', 'm4v'],
  audio: ['mp3', 'wav'],
}

/** The kind of a file by the ending of its name, "other" if the ending is unknown. False without any name. */
export function getFileType(name: unknown) {
  const ending = typeof name === 'string' && name.split('.').at(-1)!.toLowerCase()
  if (!ending) return false
  return Object.keys(endingsByKind).find((kind) => endingsByKind[kind].includes(ending)) ?? 'other'
}

/**
 * The code in a scanned link: the last value of its query or, without a query, the last part of its path. Links
 * of `codeLinkHost` are returned whole, only without the "011" before their code.
 */
export function handleUrl(text: string) {
  const prefix = `http://${codeLinkHost}/p?q=011`
  if (codeLinkHost && text.includes(prefix)) return text.replaceAll(prefix, prefix.slice(0, -'011'.length))
  if (text.includes('?')) return text.split('?').at(-1)!.split('=').at(-1)!
  return text.split('/').at(-1)!
}

/**
 * The value of a parameter in an address; null if the address hasn't got it. The end of a longer name counts, too:
 * "name" also finds "username=".
 */
export function getQueryParam(address: string, name: string) {
  const start = address.indexOf(name + '=')
  if (start < 0) return null
  const value = address.slice(start + name.length + 1).split('&')[0]
  try {
    return decodeURIComponent(value)
  } catch {
    // A "%" that encodes nothing: the text was never encoded.
    return value
  }
}

/** The nth occurrence has to exist. */
export function findCharIndex(text: string, character: string, n: number) {
  let index = text.indexOf(character)
  for (let count = 1; count < n; count++) index = text.indexOf(character, index + 1)
  return index
}

/** The items that are in only one of the lists. */
export function getNewArr<T>(a: T[], b: T[]) {
  return [...a, ...b].filter((item) => !(a.includes(item) && b.includes(item)))
}

/** Cuts a list into lists of `n` items; the last one may be shorter. */
export function arrayToMoreArr<T>(list: T[], n: number): T[][] {
  return Array.from({ length: Math.ceil(list.length / n) }, (_, i) => list.slice(i * n, (i + 1) * n))
}

/** Turns a height, by default that of the screen, from pixels into layout units, of which the screen is 750 wide. */
export function heightPxToRpx(device: { screenHeight: number; screenWidth: number }, height?: number) {
  return ((height || device.screenHeight) * 750) / device.screenWidth
}

interface TextCanvas {
  measureText(text: string): { width: number }
  fillText(text: string, x: number, y: number): void
}

/**
 * Draws a text in lines of about `maxWidth`; `y` is that of the first line. In further lines the first letter
 * isn't counted, so that they may be one letter wider.
 */
export function canvasFillTextChangeLine(
  canvas: TextCanvas,
  text: string,
  x: number,
  y: number,
  maxWidth: number,
  lineHeight: number,
) {
  let width = 0
  let line = ''
  for (const letter of text) {
    width += canvas.measureText(letter).width
    if (width > maxWidth) {
      canvas.fillText(line, x, y)
      y += lineHeight
      width = 0
      line = ''
    }
    line += letter
  }
  if (line) canvas.fillText(line, x, y)
}

/** Text on white, and on the theme's own soft ground, keeps 4.5 to 1 from there on. */
const CONTRAST = 5.3

function brightness(parts: number[]) {
  const [red, green, blue] = parts.map((part) => {
    const share = part / 255
    return share <= 0.03928 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}

/** The colour itself where it can be read in the sun, or the nearest darker one. Only "#rrggbb" is understood. */
export function readableColour(colour: string) {
  if (!/^#[\da-f]{6}$/i.test(colour)) return colour
  let parts = [1, 3, 5].map((at) => parseInt(colour.slice(at, at + 2), 16))
  while (1.05 / (brightness(parts) + 0.05) < CONTRAST) parts = parts.map((part) => Math.floor(part * 0.97))
  return '#' + parts.map((part) => part.toString(16).padStart(2, '0')).join('')
}

/** A colour with this contrast to white still has 4.5 to 1 on the theme's soft ground, which is a little darker. */
const CONTRAST = 5.4

/** How bright the eye sees a colour, from 0 to 1, by the formula of the guidelines for accessible web pages. */
function brightness(rgb: number[]) {
  const [red, green, blue] = rgb.map((value) => {
    const share = value / 255
    return share <= 0.03928 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}

/**
 * The colour itself if text in it can be read in the sun, else the nearest darker one that can. Colours in
 * another form than "#rrggbb" are returned as they are.
 */
export function readableColour(colour: string) {
  if (!/^#[\da-f]{6}$/i.test(colour)) return colour
  let rgb = [1, 3, 5].map((start) => parseInt(colour.slice(start, start + 2), 16))
  const contrastToWhite = () => 1.05 / (brightness(rgb) + 0.05)
  while (contrastToWhite() < CONTRAST) rgb = rgb.map((value) => Math.floor(value * 0.97))
  return '#' + rgb.map((value) => value.toString(16).padStart(2, '0')).join('')
}

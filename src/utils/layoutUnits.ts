/**
 * A length for CSS. Callers of the older widgets give a bare number or "30rpx" in layout units, of which two
 * make a pixel. Any other text is CSS already.
 */
export function cssLength(length: string | number) {
  const [, units] = /^([\d.]+)(?:rpx)?$/.exec(String(length)) ?? []
  return units ? `${Number(units) / 2}px` : String(length)
}

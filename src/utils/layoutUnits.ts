/**
 * Lengths as callers of the older widgets give them: a bare number or "30rpx" counts layout units, of which
 * two make a pixel; everything else is CSS already.
 */
export function cssLength(length: string | number) {
  const [, units] = /^([\d.]+)(?:rpx)?$/.exec(String(length)) ?? []
  return units ? `${Number(units) / 2}px` : String(length)
}

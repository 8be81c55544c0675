/**
 * Rounds as it is done by hand: 1.005 gives 1.01, although it is kept as a little less.
 *
 * @param decimals negative for figures before the point.
 */
export function roundTo(value: number, decimals: number): number {
  const rounded = Math.round(movePoint(Math.abs(value), decimals));
  return Math.sign(value) * movePoint(rounded, -decimals);
}

/** Moves the decimal point. Multiplying would bring errors of its own. */
export function movePoint(value: number, places: number): number {
  const [digits, exponent] = value.toExponential().split('e');
  return Number(`${digits}e${Number(exponent) + places}`);
}

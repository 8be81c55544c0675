/** For sorting. */
export function compareValues<Value extends string | number | bigint | Date>(
  a: Value,
  b: Value,
): -1 | 0 | 1 {
  if (a < b) return -1;
  // Equal dates are separate objects, so === would miss them; neither smaller nor larger means 0.
  return a > b ? 1 : 0;
}

/**
 * "30*12*5", "y = a*b, z = a*c" and "2**3 + x**4" have products and powers, where two stars would else slant all
 * between them and go themselves. Bold letters within a word, as of an abbreviation, are no product.
 *
 * @param before the letter before the first star.
 * @param after the letter after the last one.
 */
export function isProduct(before: string, after: string, isBold: boolean): boolean {
  const ends = [/[a-z\d)\]]/i.test(before), /[a-z\d([]/i.test(after)];
  return ends.every(Boolean) && (!isBold || /\d/.test(before) || /\d/.test(after));
}

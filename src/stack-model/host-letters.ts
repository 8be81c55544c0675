/**
 * Turns the Punycode labels of a host back into Unicode, one label at a time. A label without the
 * prefix, or one that fails to decode, is kept as it stands. Decoding reads numbers of varying
 * length; each tells both the next character and where to insert it.
 */
const prefix = 'xn--';
/** What the standard of such names calls base, bounds, skew, damp and the first character beyond ASCII. */
const [base, tMin, tMax, skew, damp, firstBeyond] = [36, 1, 26, 38, 700, 128];

/** A host as people write it: addresses have "küste.example" as "xn--kste-0ra.example". */
export function hostWithLetters(host: string): string {
  return host
    .split('.')
    .map(
      (label) =>
        (label.startsWith(prefix) ? decodeLabel(label.slice(prefix.length)) : undefined) ?? label,
    )
    .join('.');
}

/** Undefined for what is no such name after all. */
function decodeLabel(encoded: string): string | undefined {
  const end = encoded.lastIndexOf('-');
  const letters = end > 0 ? [...encoded.slice(0, end)] : [];
  let code = firstBeyond;
  let bias = 72;
  let place = 0;
  let at = end + 1;
  while (at < encoded.length) {
    const start = place;
    for (let weight = 1, k = base; ; k += base) {
      // Past the end charCodeAt gives NaN, which is no digit, so a number that is cut short
      // rejects the label.
      const digit = digitOf(encoded.charCodeAt(at));
      at += 1;
      if (digit === undefined) return undefined;
      place += digit * weight;
      const threshold = Math.min(tMax, Math.max(tMin, k - bias));
      if (digit < threshold) break;
      weight *= base - threshold;
    }
    const count = letters.length + 1;
    // Each insertion leaves place at 1 or more, so only the first number starts at 0.
    bias = adapt(place - start, count, start === 0);
    // For "kste-0ra" place is 621 and count 5: 128 + 124 is 252, "ü", and 621 % 5 inserts it at
    // index 1.
    code += Math.floor(place / count);
    place %= count;
    // String.fromCodePoint would throw a RangeError beyond this.
    if (code > 0x10ffff) return undefined;
    letters.splice(place, 0, String.fromCodePoint(code));
    place += 1;
  }
  return letters.join('');
}

function digitOf(character: number): number | undefined {
  if (character >= 97 && character <= 122) return character - 97;
  return character >= 48 && character <= 57 ? character - 48 + 26 : undefined;
}

function adapt(step: number, count: number, isFirst: boolean): number {
  let rest = Math.floor(step / (isFirst ? damp : 2));
  rest += Math.floor(rest / count);
  let k = 0;
  for (; rest > ((base - tMin) * tMax) / 2; k += base) rest = Math.floor(rest / (base - tMin));
  return k + Math.floor(((base - tMin + 1) * rest) / (rest + skew));
}

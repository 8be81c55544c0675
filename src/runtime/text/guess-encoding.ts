import chardet from 'chardet';

/** How a text is written that isn't in UTF-8 and doesn't say it: as programs of many countries once did. */
export function guessEncoding(bytes: Uint8Array): string {
  const first = bytes.findIndex((byte) => byte >= 0x80 || byte === 0);
  // From an even place, as letters may take two bytes.
  const start = Math.max(0, first - (first % 2) - guessedBytes / 2);
  const sample = bytes.subarray(start, start + guessedBytes);
  if (hasOnlySigns(sample)) return 'windows-1252';
  const [best] = chardet.analyse(sample);
  return best &&
    best.confidence > ofAnyLetters &&
    isKnown(best.name) &&
    !hasLoneAccents(sample, best.name)
    ? best.name
    : 'windows-1252';
}

/** Those around the first letter that isn't an English one tell enough. */
const guessedBytes = 2 ** 16;
/** Percent that each eastern encoding gets for any few letters. What the west uses is likelier then. */
const ofAnyLetters = 10;

/** Measures and prices, "3 × 4 m" and "5 m²", are in no language. Letters that aren't English ones mostly meet others. */
function hasOnlySigns(bytes: Uint8Array): boolean {
  const text = new TextDecoder('windows-1252').decode(bytes);
  return !text.includes('\0') && !/[^\p{ASCII}]{2}|(?![µØªº])[^\P{L}\p{ASCII}]/u.test(text);
}

/** Where the west has "½" and "²", the east of Europe has accents without letters, which nobody writes. */
const hasLoneAccents = (bytes: Uint8Array, encoding: string) =>
  /^(?:windows-1250|ISO-8859-2)$/i.test(encoding) &&
  /[˝˛˘˙ˇ¸]/.test(new TextDecoder(encoding).decode(bytes));

function isKnown(encoding: string): boolean {
  try {
    return Boolean(new TextDecoder(encoding));
  } catch {
    return false;
  }
}

import chardet from 'chardet';

/** The text of a file, whichever program wrote it, and in whichever country. */
export function decodeText(file: Uint8Array): string {
  return new TextDecoder(encodingOf(file)).decode(file);
}

function encodingOf(file: Uint8Array): string {
  const [first, second] = file;
  if (first === 0xff && second === 0xfe) return 'utf-16le';
  if (first === 0xfe && second === 0xff) return 'utf-16be';
  // Texts in UTF-16 without a mark have zeros, and may look like UTF-8 apart from that.
  if (!file.includes(0) && isUtf8(file)) return 'utf-8';
  const start = Math.max(
    0,
    file.findIndex((byte) => byte >= 0x80 || byte === 0) - guessedBytes / 2,
  );
  // From an even place, as letters may take two.
  const sample = file.subarray(start - (start % 2), start + guessedBytes);
  if (hasOnlySigns(sample)) return 'windows-1252';
  const [best] = chardet.analyse(sample);
  return best &&
    best.confidence >= surelyMeant &&
    isKnown(best.name) &&
    !hasLoneAccents(sample, best.name)
    ? best.name
    : 'windows-1252';
}

/** Those from the first letter on that isn't an English one tell enough. */
const guessedBytes = 2 ** 16;
/** Percent. Each eastern encoding gets 10 for any few letters; what the west uses is likelier then. */
const surelyMeant = 11;

/** Measures and prices, "3 × 4 m" and "5 m²", are in no language. Letters that aren't English ones mostly meet others. */
function hasOnlySigns(bytes: Uint8Array): boolean {
  const text = new TextDecoder('windows-1252').decode(bytes);
  return !text.includes('\0') && !/[^\p{ASCII}]{2}|(?![µØªº])[^\P{L}\p{ASCII}]/u.test(text);
}

/** Where the west has "½" and "²", the east of Europe has accents without letters, which nobody writes. */
const hasLoneAccents = (bytes: Uint8Array, encoding: string) =>
  /^(?:windows-1250|ISO-8859-2)$/i.test(encoding) &&
  /[˝˛˘˙ˇ¸]/.test(new TextDecoder(encoding).decode(bytes));

function isUtf8(file: Uint8Array): boolean {
  try {
    new TextDecoder('utf-8', { fatal: true }).decode(file);
    return true;
  } catch {
    return false;
  }
}

function isKnown(encoding: string): boolean {
  try {
    return Boolean(new TextDecoder(encoding));
  } catch {
    return false;
  }
}

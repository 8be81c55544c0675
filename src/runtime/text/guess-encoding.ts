import chardet from 'chardet';

/** How a text is written that isn't in UTF-8 and doesn't say it: as programs of many countries once did. */
export function guessEncoding(bytes: Uint8Array): string {
  const first = bytes.findIndex((byte) => byte >= 0x80 || byte === 0);
  // From an even place, as letters may take two bytes.
  const start = Math.max(0, first - (first % 2) - guessedBytes / 2);
  const [best] = chardet.analyse(bytes.subarray(start, start + guessedBytes));
  return best && best.confidence > ofAnyLetters && isKnown(best.name) ? best.name : 'windows-1252';
}

/** Those around the first letter that isn't an English one tell enough. */
const guessedBytes = 2 ** 16;
/** Percent that each eastern encoding gets for any few letters. What the west uses is likelier then. */
const ofAnyLetters = 10;

function isKnown(encoding: string): boolean {
  try {
    return Boolean(new TextDecoder(encoding));
  } catch {
    return false;
  }
}

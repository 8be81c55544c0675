import { detectEncoding } from './detect-encoding.ts';
import { guessEncoding } from './guess-encoding.ts';

/** The text of a file, whichever program wrote it, and in whichever country. */
export const decodeText = (file: Uint8Array): string =>
  new TextDecoder(detectEncoding(file) ?? guessEncoding(file)).decode(file);

import { isDesktopLocalFileResult, type ShownResult } from '../shown-result.ts';
import type { BodyField } from './result-layouts.ts';

/** What the search has found in a result, a passage for each place. */
export function getResultBodyText({ highlights }: ShownResult): readonly string[] {
  return highlights?.body?.text ?? highlights?.ocr_text?.text ?? [];
}

/** A passage that shows why a result was found, else how it begins. Undefined without any. */
export function getBodyValue(field: BodyField, result: ShownResult): string | undefined {
  // Of a film its transcript tells more.
  if (field === 'preview') return undefined;
  const [first, second] = getResultBodyText(result).filter(Boolean);
  if (first) return second && first.length < shortPassage ? `${first} … ${second}` : first;
  // Of files on this machine it is their folder.
  return (!isDesktopLocalFileResult(result) && result.description) || undefined;
}

/** Characters that leave room for another passage on two lines. */
const shortPassage = 80;

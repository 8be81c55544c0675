import type { ChatSource } from '#chat-model/chat-source.ts';
import { fileExtension } from '#runtime/text/file-name.ts';
import { nameOfSource, toShownResult } from '../rows/shown-source.ts';

/**
 * Whether the assistant can read what was found.
 *
 * @param extensions the only endings of files that are wanted, such as "pdf".
 */
export function isSupportedSource(source: ChatSource, extensions?: readonly string[]): boolean {
  if (toShownResult(source)?.summarizable?.['.tag'] === 'not_summarizable') return false;
  if (!extensions) return true;
  const ending = fileExtension(nameOfSource(source)).toLowerCase();
  return extensions.some((extension) => extension.replace(/^\./, '').toLowerCase() === ending);
}

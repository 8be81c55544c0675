/**
 * Writes the type of every message from the English catalog, so that a misspelt key or a
 * forgotten value doesn't compile. Run by `npm run generate`, and by the merge of new texts.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { readCatalogs, type Texts } from './catalog-files.ts';
import { placeholdersOf, pluralForm } from './check-texts.ts';

export const generatedMessages = new URL('./generated/messages.ts', import.meta.url);

export function writeMessageTypes(english: Texts): void {
  mkdirSync(new URL('.', generatedMessages), { recursive: true });
  writeFileSync(generatedMessages, formatMessageTypes(english));
}

export function formatMessageTypes(english: Texts): string {
  const placeholders = new Map<string, Set<string>>();
  for (const [key, text] of Object.entries(english)) {
    const names = placeholdersOf(text);
    placeholders.set(key, new Set(names));
    // A counted message is asked for by its stem.
    const stem = pluralForm(key)?.stem;
    if (stem)
      placeholders.set(stem, new Set(['count', ...(placeholders.get(stem) ?? []), ...names]));
  }
  const lines = [...placeholders]
    .sort(([a], [b]) => (a < b ? -1 : 1))
    .map(([key, names]) => `  ${key}: ${typeOf(names)};`);
  return [
    '// Generated from catalog/en.json by `npm run generate`: change the catalog instead.',
    '',
    '/** Every message, with the names of the values that its text needs. */',
    'export interface Messages {',
    ...lines,
    '}',
    '',
  ].join('\n');
}

function typeOf(names: Set<string>): string {
  return names.size === 0
    ? 'never'
    : [...names]
        .sort()
        .map((name) => `'${name}'`)
        .join(' | ');
}

if (import.meta.main) writeMessageTypes(readCatalogs().en);

import { readKeyFile } from './key-file.ts';

/**
 * The main section of a ".desktop" file, by which programs tell a Linux desktop what they are. Its
 * values are still escaped. Those for a language have its name in their key: "Name[de]".
 */
export function readDesktopEntry(content: string): ReadonlyMap<string, string> {
  return readKeyFile(content).get('Desktop Entry') ?? new Map();
}

const escapes: Readonly<Record<string, string>> = { s: ' ', n: '\n', t: '\t', r: '\r' };

/** Undoes the escapes that every value has. */
export function unescapeEntryValue(value: string): string {
  return value.replaceAll(/\\(.)/gs, (_, letter: string) => escapes[letter] ?? letter);
}

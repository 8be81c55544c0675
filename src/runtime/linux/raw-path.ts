import { lstatSync, readdirSync } from 'node:fs';
import { basename, dirname } from 'node:path';

/**
 * Linux takes any bytes for a name, and old disks and archives have some that are no UTF-8. Here they are
 * read as Latin-1, which people can read and which leads back to the same bytes.
 */
const olderEncoding = 'latin1';

/** Stands in a name for bytes that couldn't be read. */
export const unreadable = '\uFFFD';

/** The names in a folder. Fails when it can't be read. */
export function readFileNames(folder: string): string[] {
  const names = readdirSync(rawPath(folder), 'utf8');
  if (!names.some((name) => name.includes(unreadable))) return names;
  return readdirSync(rawPath(folder), 'buffer').map((bytes) => {
    const name = bytes.toString('utf8');
    return name.includes(unreadable) ? bytes.toString(olderEncoding) : name;
  });
}

/** The letters that names in the older encoding have and others may have. */
const olderLetters = /[\x80-\xff]/;

/**
 * What the system knows a path by: itself or, for names in the older encoding, its bytes. Looks at the disk only
 * for paths that may have such names.
 */
export function rawPath(path: string): string | Buffer {
  const folder = dirname(path);
  if (folder === path || !olderLetters.test(path) || exists(path)) return path;
  const bytes = Buffer.concat([
    Buffer.from(rawPath(folder)),
    Buffer.from('/'),
    Buffer.from(basename(path), olderEncoding),
  ]);
  return exists(bytes) ? bytes : path;
}

/** For programs, whose arguments have to be texts. */
export function fileAddress(path: Buffer): string {
  const escaped = Array.from(path, (byte) =>
    /[\w./~-]/.test(String.fromCharCode(byte))
      ? String.fromCharCode(byte)
      : `%${byte.toString(16).padStart(2, '0')}`,
  );
  return `file://${escaped.join('')}`;
}

function exists(path: string | Buffer): boolean {
  try {
    return lstatSync(path, { throwIfNoEntry: false }) !== undefined;
  } catch {
    return false;
  }
}

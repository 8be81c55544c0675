/*
 * Checks that names are split at their last dot, unless it is the first letter.
 */
import { expect, test } from 'vitest';
import { fileExtension, fileKindFromName, fileNameWithoutExtension } from './file-name.ts';

test.each([
  ['notes.md', 'notes', 'md'],
  ['backup.tar.gz', 'backup.tar', 'gz'],
  ['.profile', '.profile', ''],
  ['README', 'README', ''],
  ['ending.', 'ending', ''],
])('%s', (name, withoutExtension, extension) => {
  expect([fileNameWithoutExtension(name), fileExtension(name)]).toEqual([
    withoutExtension,
    extension,
  ]);
});

// Without an ending the whole name counts, less a leading dot, so "Makefile" gives "makefile".
test.each([
  ['Notes.MD', 'md'],
  ['Makefile', 'makefile'],
  ['.gitignore', 'gitignore'],
])('%s is of the kind %s', (name, kind) => {
  expect(fileKindFromName(name)).toBe(kind);
});

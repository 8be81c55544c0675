/*
 * Checks that other sections are left out, spaces around keys and values are trimmed and only the
 * first "=" separates them.
 */
import { expect, test } from 'vitest';
import { readDesktopEntry } from './desktop-entry.ts';

test('reads the main section', () => {
  const content = '[Other]\nName=No\n[Desktop Entry]\nName[de]=Nein\nName = Yes = yes\n[More]\nX=1';
  expect(Object.fromEntries(readDesktopEntry(content))).toEqual({
    'Name[de]': 'Nein',
    Name: 'Yes = yes',
  });
});

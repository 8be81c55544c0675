/*
 * Checks that two local files with the same title show different places, each named by the last
 * segment of its path.
 */
import { expect, test } from 'vitest';
import { blankSearchResult } from '#api/blank-search-result.ts';
import { displayOfDocument } from './document-display.tsx';

test('files of the same name are told apart by their folders', () => {
  const placeOf = (...pathSegments: string[]) => {
    const file = {
      ...blankSearchResult,
      uuid: '1',
      title: 'plan.txt',
      recordType: { '.tag': 'vesk_desktop_local_file' },
      desktopLocalFileMetadata: { type: 'txt', itemTypes: [], pathSegments },
    };
    // The place is the first detail; the time or origin comes after it.
    return displayOfDocument(file, 'plan').details?.[0];
  };
  expect(placeOf('home', 'ann', 'House')).toBe('House');
  expect(placeOf('home', 'ann', 'Garden')).toBe('Garden');
});

/*
 * Checks what an entry for a local file becomes as a search result: title, url, path segments and
 * whether it can be summed up.
 */
import { expect, test } from 'vitest';
import { localConnectorInfos } from '#services/connectors/local-connectors.ts';
import { toLocalFileResult } from './local-file-result.ts';

// 26,214,400 is 25 × 1024 × 1024, the largest size that still passes. The type is 'pdf' in all
// three, so the zip must be told by its name.
test.each([
  ['plan.PDF', 26_214_400, true],
  ['plan.pdf', 26_214_401, false],
  ['plan.zip', 1, false],
])('whether %s of %i bytes can be summed up: %s', (filename, size, isSummarizable) => {
  const entry = { filename, path: '/home/ada/', type: 'pdf', itemTypes: [], size };
  const info = localConnectorInfos.localFile;
  const result = toLocalFileResult({ ...entry, lastUpdated: 5, lastUsed: 0 }, info);
  expect(result).toMatchObject({
    title: filename,
    url: `/home/ada/${filename}`,
    providerUpdateAtMs: 5,
    summarizable: isSummarizable ? { '.tag': 'yes_summarizable' } : null,
    desktopLocalFileMetadata: { pathSegments: ['home', 'ada'] },
  });
});

test('a name can’t pretend to end otherwise, and still opens its file', () => {
  // After U+202E text runs from right to left, so "fdp.exe" would look like "exe.pdf". The title
  // replaces it and the line break; the url keeps both.
  const filename = 'bill\u202Efdp.exe\nof May';
  const entry = { filename, path: '/home/ada', type: 'exe', itemTypes: [], size: 1 };
  const info = localConnectorInfos.localFile;
  expect(toLocalFileResult({ ...entry, lastUpdated: 5, lastUsed: 0 }, info)).toMatchObject({
    title: 'bill\uFFFDfdp.exe\uFFFDof May',
    url: `/home/ada/${filename}`,
  });
});

/*
 * Checks how `openDocument` chooses between a path and an address, with a fake service that writes
 * down each call.
 */
import { expect, test } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import type { FoundDocument } from '#typeahead/model.ts';
import { openDocument } from './open-document.ts';

const opened: string[] = [];
startTestProcess().provide('result-actions', {
  openLocalPath: async (path) => void opened.push(`path ${path}`),
  openResult: async ({ url }) => void opened.push(`address ${url}`),
});

/**
 * The record type already says local file, yet without `desktopLocalFileMetadata` the first call
 * goes to `openResult`. Adding the metadata alone turns it into a path.
 */
const file: FoundDocument = {
  uuid: 'u1',
  title: 'run.sh',
  url: '/tmp/run.sh',
  recordType: { '.tag': 'vesk_desktop_local_file' },
};

test('only what this machine has found itself is opened as a path', async () => {
  await openDocument(file);
  const desktopLocalFileMetadata = { type: 'script', itemTypes: [], pathSegments: ['tmp'] };
  await openDocument({ ...file, desktopLocalFileMetadata });
  expect(opened).toEqual(['address /tmp/run.sh', 'path /tmp/run.sh']);
});

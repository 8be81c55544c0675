/*
 * Checks through a fake recorder how a title becomes the bestEffortExt tag: a file name in upper
 * case, a bare ending, an ending that is no picture, and no title.
 */
import { expect, test, vi } from 'vitest';
import type { UrlMetadata } from '#services/url-metadata/contract.ts';
import { logStackItemMetadataResult } from './item-metadata-metrics.ts';

/**
 * Vitest moves vi.mock above the imports, so the spy has to come from vi.hoisted to exist by then.
 */
const recordCountRemote = vi.hoisted(() => vi.fn());
vi.mock('#runtime/metrics/metrics.ts', () => ({ createMetrics: () => ({ recordCountRemote }) }));

test.each([
  ['Harbour.PNG', 'png'],
  ['webp', 'webp'],
  ['Plan 2.1', 'none'],
  ['', 'none'],
])('the title "%s" tells of a picture: %s', (title, bestEffortExt) => {
  const url = 'https://elsewhere.example/a?lkey=1';
  const metadata = { url, title, previewUrl: null, thumbnailUrl: '' } as UrlMetadata;
  logStackItemMetadataResult({ '.tag': 'shortcut', url }, metadata);
  // A key on another site is none of ours.
  const tags = { bestEffortExt, hasLinkKey: 'false', hasTitle: String(title !== '') };
  expect(recordCountRemote).toHaveBeenLastCalledWith(
    'item_metadata_result',
    1,
    expect.objectContaining(tags),
  );
});

import type { ArchiveFile, PreviewData, PreviewRecord } from '#api/records/preview.ts';
import { isArchiveEntryKey, type PreviewKey } from '../state/preview-key.ts';
import { archiveFileQuery } from './archive-files-query.ts';
import { previewDataQuery } from './preview-data-query.ts';
import type { UnlockedAnswer } from './unlock-preview.ts';
import { viewerQueryClient } from './viewer-query.ts';

/** Asks the cloud for new addresses of a file's contents. */
export async function renewPreview(key: PreviewKey): Promise<PreviewRecord | undefined> {
  await viewerQueryClient.refetchQueries({ queryKey: queryKeyOf(key), exact: true });
  return readPreview(key);
}

/** From now on the viewer knows the addresses of a document that was unlocked. */
export function changeToUnlocked(key: PreviewKey, unlocked: Required<UnlockedAnswer>): void {
  viewerQueryClient.setQueryData<Answer>(queryKeyOf(key), (answer) =>
    answer?.preview ? { ...answer, ...unlocked } : answer,
  );
}

/** The next look at the file asks the cloud again. */
export function forgetPreview(key: PreviewKey): void {
  viewerQueryClient.removeQueries({ queryKey: queryKeyOf(key), exact: true });
}

function readPreview(key: PreviewKey): PreviewRecord | undefined {
  return viewerQueryClient.getQueryData<Answer>(queryKeyOf(key))?.preview;
}

type Answer = (PreviewData | ArchiveFile) & UnlockedAnswer;

function queryKeyOf(key: PreviewKey) {
  return isArchiveEntryKey(key)
    ? [...archiveFileQuery.queryRouteFilter, key.file, key.subpath]
    : [...previewDataQuery.queryRouteFilter, key.file];
}

import type { ArchiveFile, PreviewData, PreviewRecord } from '#api/records/preview.ts';
import { isArchiveEntryKey, type PreviewKey } from '../state/preview-key.ts';
import { archiveFileQuery } from './archive-files-query.ts';
import { previewDataQuery } from './preview-data-query.ts';
import { viewerQueryClient } from './viewer-query.ts';

/** Asks the cloud for new addresses of a file's contents. */
export async function renewPreview(key: PreviewKey): Promise<PreviewRecord | undefined> {
  await viewerQueryClient.refetchQueries({ queryKey: queryKeyOf(key), exact: true });
  return readPreview(key);
}

/** Changes what the viewer knows of a file, such as the addresses of a document that was unlocked. */
export function changePreview(
  key: PreviewKey,
  change: (preview: PreviewRecord) => PreviewRecord,
): void {
  viewerQueryClient.setQueryData<Answer>(queryKeyOf(key), (answer) =>
    answer?.preview ? { ...answer, preview: change(answer.preview) } : answer,
  );
}

export function readPreview(key: PreviewKey): PreviewRecord | undefined {
  return viewerQueryClient.getQueryData<Answer>(queryKeyOf(key))?.preview;
}

type Answer = PreviewData | ArchiveFile;

function queryKeyOf(key: PreviewKey) {
  return isArchiveEntryKey(key)
    ? [...archiveFileQuery.queryRouteFilter, key.file, key.subpath]
    : [...previewDataQuery.queryRouteFilter, key.file];
}

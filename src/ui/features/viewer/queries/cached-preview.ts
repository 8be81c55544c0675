import { hashKey, type QueryKey } from '@tanstack/react-query';
import type { ArchiveFile, PreviewData, PreviewRecord } from '#api/records/preview.ts';
import { isArchiveEntryKey, type PreviewKey } from '../state/preview-key.ts';
import { archiveFileQuery } from './archive-files-query.ts';
import { previewDataQuery } from './preview-data-query.ts';
import type { UnlockedAnswer } from './refresh-doc-with-password.ts';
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

/**
 * After a look at a file. Somebody may write it anew, which the answers about it don't tell: who comes back
 * later sees what it is then. Documents that a password has opened stay open for as long as any answer.
 */
export async function forgetAfterLook(key: PreviewKey, delayMs = lookBackMs): Promise<void> {
  await new Promise((resolve) => {
    setTimeout(resolve, delayMs);
  });
  const query = viewerQueryClient.getQueryCache().find<Answer>({ queryKey: queryKeyOf(key) });
  if (query?.isActive() || query?.state.data?.password !== undefined) return;
  forgetFile(key);
}

/** All that is known of the file and its contents. */
export function forgetFile(key: PreviewKey): void {
  viewerQueryClient.removeQueries({ predicate: ({ queryKey }) => isAbout(queryKey, key) });
}

/** For so long, a file that was just left is there at once. */
const lookBackMs = 10_000;

/** Also of what is in an archive. */
function isAbout(queryKey: QueryKey, { file, serialized }: PreviewKey): boolean {
  const asked = hashKey([file]);
  return queryKey.some((part) =>
    typeof part === 'string'
      ? part === serialized || part.startsWith(`${serialized}#`)
      : hashKey([part]) === asked,
  );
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

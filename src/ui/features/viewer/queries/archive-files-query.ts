/*
 * Asks the cloud for files inside an archive and keeps each answer in the query cache under
 * archive and path. The query fetches one path and renews it at an interval, while
 * prefetchArchiveFiles fills the same entries for several paths with one request. Both go through
 * fetchArchiveFiles, which picks the call by login.
 */
import type { ArchiveFile, PreviewFileReference } from '#api/records/preview.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { keepUnlocked, type UnlockedAnswer } from './refresh-doc-with-password.ts';
import type { ViewerApi } from './viewer-api.ts';
import { createViewerQuery, type ViewerQuery } from './viewer-query.ts';

export interface ArchiveFileArgument {
  /** The archive. */
  file: PreviewFileReference;
  /** The path of the file in the archive. */
  subpath: string;
  api: ViewerApi;
  isLoggedIn: boolean;
}

type Answer = ArchiveFile & UnlockedAnswer;

/** What the cloud knows of a file in an archive. */
export const archiveFileQuery: ViewerQuery<ArchiveFileArgument, Answer> = createViewerQuery<
  ArchiveFileArgument,
  Answer
>({
  queryRouteFilter: ['apiv2', 'previews:get_archive_files'],
  // Login and api aren't part of the key. cached-preview.ts builds the same key by hand from file
  // and subpath, so a change here has to be made there too.
  getQueryKey: ({ file, subpath }) => [file, subpath],
  async queryFn(argument) {
    const { subpath } = argument;
    // A path that the cloud leaves out gives an answer with just the subpath, since a query
    // function must not return undefined.
    const answer = (await fetchArchiveFiles(argument, [subpath])).get(subpath) ?? { subpath };
    // The password comes from the entry that is being renewed, so it has to be read before the new
    // answer replaces it.
    return keepUnlocked(answer, archiveFileQuery.getQueryData(argument)?.password);
  },
  options: {
    staleTime: buildSettings.previewRenewalIntervalMs,
    refetchInterval: buildSettings.previewRenewalIntervalMs,
    refetchOnWindowFocus: true,
  },
});

/** Asks ahead for files that the user may open next, all in one request. Never fails. */
export async function prefetchArchiveFiles(
  argument: Omit<ArchiveFileArgument, 'subpath'>,
  subpaths: readonly string[],
): Promise<void> {
  // Whatever is cached is left alone, however old it is.
  const missing = subpaths.filter(
    (subpath) => !archiveFileQuery.getQueryData({ ...argument, subpath }),
  );
  if (missing.length === 0) return;
  // A failed request leaves the cache as it was, and the query asks by itself when the file is
  // opened.
  const files = await fetchArchiveFiles(argument, missing).catch(() => undefined);
  for (const [subpath, file] of files ?? []) {
    archiveFileQuery.setQueryData({ ...argument, subpath }, file);
  }
}

async function fetchArchiveFiles(
  { file, api, isLoggedIn }: Omit<ArchiveFileArgument, 'subpath'>,
  subpaths: string[],
): Promise<Map<string, ArchiveFile>> {
  const argument = { root_file_info: file, subpaths };
  const { archive_files } = isLoggedIn
    ? await api.previewsGetArchiveFiles(argument)
    : await api.previewsLoggedOutGetArchiveFiles(argument);
  // Entries without a subpath are dropped, as they couldn't be matched to a question. Of two with
  // the same subpath the later one stays.
  return new Map(archive_files.flatMap((entry) => (entry.subpath ? [[entry.subpath, entry]] : [])));
}

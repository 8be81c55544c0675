/*
 * Moves through an open archive and describes the file that is open inside it. Navigation writes a
 * place into the viewer's store under the key of the archive; `useArchiveEntry` is given that
 * place and turns it into a key, metadata and a preview state. It joins two queries: the contents
 * of the archive give name and size, the file query gives the preview. Errors met on this side are
 * kept in the store under the key of the inner file.
 */
import { useCallback, useMemo } from 'react';
import { archiveContentsQuery } from '../queries/archive-contents-query.ts';
import { archiveFileQuery } from '../queries/archive-files-query.ts';
import {
  type ArchivePlace,
  archivePlaceOf,
  type CurrentFile,
  type FileMetadata,
  localErrorOf,
  useCurrentFile,
} from './current-file.ts';
import { useFileViewerContext } from './file-viewer-context.ts';
import { createPreviewKey, type PreviewKey } from './preview-key.ts';
import {
  loadingPreview,
  type PreviewState,
  resolvePreviewState,
  unansweredPreview,
} from './preview-state.ts';
import { PreviewType } from './preview-type.ts';
import { useViewerStore, useViewerValue } from './viewer-store.ts';

/** Gives what goes to a folder or file of the archive on screen, by the names on the way there. */
export function useArchiveNavigate(): (names: readonly string[], isDir: boolean) => void {
  const store = useViewerStore();
  const { previewKey } = useCurrentFile().root;
  return useCallback(
    (names, isDir) => {
      // `['a', 'b.txt']` becomes "/a/b.txt", and an empty list becomes the empty path.
      const path = names.map((name) => `/${name}`).join('');
      // What a file ran into the last time may have passed.
      if (previewKey) store.set(localErrorOf(createPreviewKey(previewKey.file, path)), undefined);
      // Setting replaces the whole place, so `from` is read first and carried over.
      const { path: from } = store.get(archivePlaceOf(previewKey));
      store.set(archivePlaceOf(previewKey), { path, isDir, from });
    },
    [store, previewKey],
  );
}

/** The file in an archive that the user has opened; undefined while the archive itself is shown. */
export function useArchiveEntry(
  root: CurrentFile['root'],
  { path, isDir }: ArchivePlace,
): { previewKey: PreviewKey; metadata: FileMetadata; preview: PreviewState } | undefined {
  const { apiV2ClientShim: api, isLoggedIn } = useFileViewerContext();
  const isOpen = !isDir && root.preview.previewType === PreviewType.Archive;
  // For a folder, or a root that isn't an archive, this is undefined: neither query gets an
  // argument and the hook answers undefined.
  const archiveKey = isOpen ? root.previewKey : undefined;
  // Keeps the same key object between renders; otherwise the memo below would be worked out anew
  // each time.
  const previewKey = useMemo(
    () => archiveKey && createPreviewKey(archiveKey.file, path),
    [archiveKey, path],
  );
  const localError = useViewerValue(localErrorOf(previewKey));
  const { data: contents } = archiveContentsQuery.useQuery(
    archiveKey && { previewKey: archiveKey, previewMetadata: root.preview },
  );
  const { data, isError } = archiveFileQuery.useQuery(
    archiveKey && { file: archiveKey.file, subpath: path, api, isLoggedIn },
  );

  return useMemo(() => {
    if (!previewKey) return undefined;
    const entry = contents?.entries.get(path);
    // Until the contents are there, the name is cut from the path: "/a/b.txt" gives "b.txt". A
    // path without a slash is taken whole, as -1 + 1 is 0.
    const file_name = entry?.name ?? path.slice(path.lastIndexOf('/') + 1);
    const size = entry && !entry.isDir ? entry.size : 0;
    // Starts from the metadata of the archive, then overrides name and size, which would otherwise
    // be those of the archive itself.
    const metadata = { ...root.metadata, file_name, size, readOnly: true };
    // An answer or a local error comes before `isError`, so a preview that has already arrived
    // stays when a later request fails.
    const preview =
      data || localError
        ? resolvePreviewState({ preview: data?.preview, localError, fileName: file_name })
        : isError
          ? unansweredPreview
          : loadingPreview;
    return { previewKey, metadata, preview };
  }, [previewKey, contents, path, root.metadata, data, localError, isError]);
}

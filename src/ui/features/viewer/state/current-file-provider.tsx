/*
 * Works out which file is on screen and gives it to the components below through a context. The
 * root file comes from what the host put into the store, completed by the cloud's answer about it.
 * If the store's place for that root names a file within an archive, the entry takes the root's
 * place in the value. Both hooks run on each render, and the entry depends on the root's key and
 * preview, so the root has to come first.
 */
import { type ReactNode, useMemo } from 'react';
import { previewDataQuery } from '../queries/preview-data-query.ts';
import { useArchiveEntry } from './archive-entry.ts';
import {
  archivePlaceOf,
  type CurrentFile,
  CurrentFileContext,
  givenFileAtom,
  givenMetadataAtom,
  localErrorOf,
  previewFileInfoArg,
  sharedLinkInfoAtom,
} from './current-file.ts';
import { defaultFeatureConfig } from './feature-config.ts';
import { useFileViewerContext } from './file-viewer-context.ts';
import { createPreviewKey } from './preview-key.ts';
import {
  failedPreview,
  loadingPreview,
  missingPreview,
  resolvePreviewState,
  unansweredPreview,
} from './preview-state.ts';
import { useViewerValue } from './viewer-store.ts';

/** Asks the cloud about the file, once for all who want to know. */
export function CurrentFileProvider({ children }: { children: ReactNode }) {
  const root = useRootFile();
  const { previewKey } = root;
  const archivePlace = useViewerValue(archivePlaceOf(previewKey));
  const entry = useArchiveEntry(root, archivePlace);
  // An entry replaces key, metadata and preview but brings no `file`; `root` stays reachable
  // beside it. The memo keeps the value the same until a part changes, which spares the consumers
  // a render.
  const file = useMemo(
    () => ({ ...(entry ?? root), root, archivePlace }),
    [entry, root, archivePlace],
  );
  return <CurrentFileContext value={file}>{children}</CurrentFileContext>;
}

function useRootFile(): CurrentFile['root'] {
  const { apiV2ClientShim: api } = useFileViewerContext();
  const givenFile = useViewerValue(givenFileAtom);
  const givenMetadata = useViewerValue(givenMetadataAtom);
  const link = useViewerValue(sharedLinkInfoAtom);
  // Kept stable because the key is built from it, and the final memo depends on that key.
  const reference = useMemo(() => previewFileInfoArg(givenFile, link), [givenFile, link]);
  const previewKey = useMemo(() => reference && createPreviewKey(reference), [reference]);
  const localError = useViewerValue(localErrorOf(previewKey));
  const { data, isError } = previewDataQuery.useQuery(reference && { file: reference, api });

  return useMemo(() => {
    // A file given by the host wins. The one in the answer counts only if it has a `file_id`.
    const file = givenFile ?? (data?.file?.file_id ? data.file : undefined);
    const fromAnswer = file &&
      data && {
        file_id: file.file_id,
        file_name: link?.displayName || file.name || '',
        size: data.file_size,
        readOnly: true,
      };
    // The two aren't merged: given metadata is used whole, even where the answer knows more. The
    // name from the answer yields to the display name of the link.
    const metadata = givenMetadata ?? fromAnswer;
    const state = { previewKey, file, metadata };
    // The order decides: a local error hides even a good answer, and a missing file can be told
    // only once there is data. Until then the preview is loading, or unanswered if the request
    // failed.
    if (localError) return { ...state, preview: failedPreview(localError) };
    if (!data) return { ...state, preview: isError ? unansweredPreview : loadingPreview };
    if (!file) return { ...state, preview: missingPreview };
    const preview = resolvePreviewState({
      preview: data.preview,
      routeError: data.err,
      fileName: metadata?.file_name,
      size: metadata?.size,
      limits: defaultFeatureConfig,
    });
    // An error found while resolving replaces the whole preview, so it has the same form as a
    // local error.
    return { ...state, preview: preview.error ? failedPreview(preview.error) : preview };
  }, [givenFile, givenMetadata, link, previewKey, localError, data, isError]);
}

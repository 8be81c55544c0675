/*
 * Shows the folder of an archive at the current archive place once its listing has arrived, and a
 * loading view until then. The listing also feeds the URL hook, the download log step and the
 * success report. A failed fetch and an archive that lies inside another one both go out through
 * setLocalError.
 */
import { useEffect } from 'react';
import {
  FilePreviewError,
  PreviewErrorCategory,
  PreviewErrorType,
} from '../errors/file-preview-error.ts';
import { useFetchFailure } from '../errors/use-fetch-failure.ts';
import { useLogDownloadStep, useRenderSucceededReporter } from '../logging/use-lifecycle-log.ts';
import type { RendererProps } from '../preview/renderer-props.ts';
import { ViewerLoading } from '../preview/viewer-loading.tsx';
import { archiveContentsQuery } from '../queries/archive-contents-query.ts';
import { useCurrentFile } from '../state/current-file.ts';
import { isArchiveEntryKey } from '../state/preview-key.ts';
import { ArchiveFolder } from './archive-folder.tsx';
import { useArchivePathFromUrl } from './use-archive-path-from-url.ts';

/** The folder of an archive in which the user is. A file in it has the preview of its own kind. */
export function Renderer(props: RendererProps) {
  const { previewKey, previewMetadata, previewSessionId, setLocalError } = props;
  const isNested = isArchiveEntryKey(previewKey);
  // With undefined there is no listing to wait for, so a nested archive counts as downloaded below
  // and gets its error from the effect.
  const { data, error } = archiveContentsQuery.useQuery(
    isNested ? undefined : { previewKey, previewMetadata },
  );
  const { path, from } = useCurrentFile().archivePlace;
  useArchivePathFromUrl(previewKey, data);
  useLogDownloadStep(previewSessionId, isNested || data !== undefined);
  useFetchFailure(error, setLocalError);
  useEffect(() => {
    const { NestedFiletypeNotSupported: type } = PreviewErrorType;
    if (isNested) setLocalError(new FilePreviewError(type, PreviewErrorCategory.Render));
  }, [isNested, setLocalError]);
  const report = useRenderSucceededReporter(previewSessionId, props.onRenderSucceeded);
  const isThere = data !== undefined;
  // Depends on whether data is there and not on data itself, so another data object doesn't by
  // itself run this again.
  useEffect(() => {
    if (isThere) report();
  }, [isThere, report]);
  // The key mounts the folder view anew for each path, so state kept inside it doesn't carry over
  // to another folder.
  return data ? (
    <ArchiveFolder key={path} path={path} from={from} contents={data} />
  ) : (
    <ViewerLoading />
  );
}

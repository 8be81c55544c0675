import { useEffect } from 'react';
import { useFetchFailure } from '../errors/use-fetch-failure.ts';
import { useLogDownloadStep, useRenderSucceededReporter } from '../logging/use-lifecycle-log.ts';
import type { RendererProps } from '../preview/renderer-props.ts';
import { ViewerLoading } from '../preview/viewer-loading.tsx';
import { archiveContentsQuery } from '../queries/archive-contents-query.ts';
import { useCurrentFile } from '../state/current-file.ts';
import { ArchiveFolder } from './archive-folder.tsx';
import { useArchivePathFromUrl } from './use-archive-path-from-url.ts';

/** The folder of an archive in which the user is. A file in it has the preview of its own kind. */
export function Renderer(props: RendererProps) {
  const { previewKey, previewMetadata, previewSessionId, setLocalError } = props;
  const { data, error } = archiveContentsQuery.useQuery({ previewKey, previewMetadata });
  const { path } = useCurrentFile().archivePlace;
  useArchivePathFromUrl(previewKey, data);
  useLogDownloadStep(previewSessionId, data !== undefined);
  useFetchFailure(error, setLocalError);
  const report = useRenderSucceededReporter(previewSessionId, props.onRenderSucceeded);
  const isThere = data !== undefined;
  useEffect(() => {
    if (isThere) report();
  }, [isThere, report]);
  return data ? <ArchiveFolder key={path} contents={data} path={path} /> : <ViewerLoading />;
}

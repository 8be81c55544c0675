/*
 * Fetches the bytes of a model and shows a loading state until they are there, then passes them to
 * ModelView with the extension and the room to draw in. A failed fetch goes to setLocalError, and
 * the success of drawing is reported through onShown. When the key changes or the component goes
 * away, the query is removed, so large models don't pile up in the cache.
 */
import { useEffect } from 'react';
import { useFetchFailure } from '../errors/use-fetch-failure.ts';
import { useLogDownloadStep, useRenderSucceededReporter } from '../logging/use-lifecycle-log.ts';
import type { RendererProps } from '../preview/renderer-props.ts';
import { ViewerLoading } from '../preview/viewer-loading.tsx';
import { threeDimensionalContentQuery } from '../queries/model-3d-query.ts';
import { getDottedExtension } from '../state/file-extensions.ts';
import { ModelView } from './model-view.tsx';

/** A model that can be turned. */
export function Renderer(props: RendererProps) {
  const { previewKey, previewMetadata, previewSessionId, setLocalError, fileMetadata } = props;
  const { width, height } = props;
  const argument = { previewKey, previewMetadata };
  const { data, error } = threeDimensionalContentQuery.useQuery(argument);
  useLogDownloadStep(previewSessionId, data !== undefined);
  useFetchFailure(error, setLocalError);
  const report = useRenderSucceededReporter(previewSessionId, props.onRenderSucceeded);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key stands for the rest
  useEffect(() => () => threeDimensionalContentQuery.removeQueries(argument), [previewKey]);
  if (!data) return <ViewerLoading />;
  // An empty extension of the name also gives way to that of the metadata. Small letters are used
  // below, so ".STL" and ".stl" are the same format.
  const extension =
    getDottedExtension(fileMetadata.file_name) || previewMetadata.file_type_extension;
  return (
    <ModelView
      width={width}
      height={height}
      setLocalError={setLocalError}
      bytes={data}
      extension={extension?.toLowerCase() ?? ''}
      name={fileMetadata.file_name}
      onShown={report}
    />
  );
}

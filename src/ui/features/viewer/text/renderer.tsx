import { useEffect } from 'react';
import {
  FilePreviewError,
  PreviewErrorCategory,
  PreviewErrorType,
} from '../errors/file-preview-error.ts';
import { useLogDownloadStep, useRenderSucceededReporter } from '../logging/use-lifecycle-log.ts';
import type { RendererProps } from '../preview/renderer-props.ts';
import { ViewerLoading } from '../preview/viewer-loading.tsx';
import { textFileQuery } from '../queries/text-file-query.ts';

/** A text file. */
export function Renderer(props: RendererProps) {
  const { previewKey, previewMetadata, previewSessionId, setLocalError, onRenderSucceeded } = props;
  const { data, error } = textFileQuery.useQuery({ previewKey, previewMetadata });
  useLogDownloadStep(previewSessionId, data !== undefined);
  const report = useRenderSucceededReporter(previewSessionId, onRenderSucceeded);
  useEffect(() => {
    if (!error) return;
    const { CalveroDataFetchFailure: type } = PreviewErrorType;
    setLocalError(new FilePreviewError(type, PreviewErrorCategory.Download, error.message));
  }, [error, setLocalError]);
  useEffect(() => {
    if (data) report();
  }, [data, report]);
  return data ? <pre>{new TextDecoder().decode(data)}</pre> : <ViewerLoading />;
}

import { useEffect } from 'react';
import type { RendererProps } from '../preview/renderer-props.ts';
import { FilePreviewError, PreviewErrorCategory, PreviewErrorType } from './file-preview-error.ts';

/** Contents that couldn't be fetched end in the error page. */
export function useFetchFailure(
  error: Error | null,
  setLocalError: RendererProps['setLocalError'],
): void {
  useEffect(() => {
    if (!error) return;
    const { CalveroDataFetchFailure: type } = PreviewErrorType;
    const isKnown = error instanceof FilePreviewError;
    setLocalError(
      isKnown ? error : new FilePreviewError(type, PreviewErrorCategory.Download, error.message),
    );
  }, [error, setLocalError]);
}

import { useEffect } from 'react';
import type { RendererProps } from '../preview/renderer-props.ts';
import { PreviewFetchError } from '../queries/fetch-outcome.ts';
import { FilePreviewError, PreviewErrorCategory, PreviewErrorType } from './file-preview-error.ts';

/** Contents that couldn't be fetched end in the error page. */
export function useFetchFailure(
  error: Error | null,
  setLocalError: RendererProps['setLocalError'],
): void {
  useEffect(() => {
    if (!error) return;
    const isKnown = error instanceof FilePreviewError;
    const type = typeOf(error);
    setLocalError(
      isKnown ? error : new FilePreviewError(type, PreviewErrorCategory.Download, error.message),
    );
  }, [error, setLocalError]);
}

/** What the cloud can make nothing of lies in the file; everything else may pass. */
function typeOf(error: Error): PreviewErrorType {
  const status = error instanceof PreviewFetchError ? error.statusCode : undefined;
  return typeOfStatus(status) ?? PreviewErrorType.CalveroDataFetchFailure;
}

/** Undefined for what may pass. */
export function typeOfStatus(status: number | undefined): PreviewErrorType | undefined {
  if (status === 413) return PreviewErrorType.FileTooLarge;
  return status === 422 ? PreviewErrorType.FileDamaged : undefined;
}

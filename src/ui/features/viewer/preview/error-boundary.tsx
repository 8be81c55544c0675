/*
 * Reports an error thrown while its children render and passes it on as a FilePreviewError, so
 * that the owner can show an error page. The function gathers what the report needs from hooks,
 * while the class beneath it does the catching, for which React needs a class. The report comes
 * first and gets the error as it was thrown; the owner gets the converted one.
 */
import { Component, type ReactNode } from 'react';
import {
  FilePreviewError,
  PreviewErrorCategory,
  PreviewErrorType,
} from '../errors/file-preview-error.ts';
import { useCurrentFile } from '../state/current-file.ts';
import { getDottedExtension } from '../state/file-extensions.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';

export interface ErrorBoundaryProps {
  /** The error page takes the place of what has failed. */
  onError: (error: FilePreviewError) => void;
  children: ReactNode;
}

/** Catches what fails while a file is drawn. */
export function ErrorBoundary({ onError, children }: ErrorBoundaryProps) {
  const { metadata, preview } = useCurrentFile();
  const { reportExceptionClient } = useFileViewerContext().optionalIOClients;
  const report = (error: unknown) => {
    const kind = preview.content?.['.tag'] ?? 'other';
    const extension = getDottedExtension(metadata?.file_name);
    reportExceptionClient?.reportException(error, kind, extension, 'critical');
    onError(toPreviewError(error));
  };
  return <Boundary onError={report}>{children}</Boundary>;
}

function toPreviewError(error: unknown): FilePreviewError {
  // An error that already has a type keeps it; others become Unknown, with just their message
  // kept.
  if (error instanceof FilePreviewError) return error;
  const message = error instanceof Error ? error.message : String(error);
  return new FilePreviewError(PreviewErrorType.Unknown, PreviewErrorCategory.Render, message);
}

interface BoundaryProps {
  onError: (error: unknown) => void;
  children: ReactNode;
}

/**
 * Once it has failed, it draws nothing, and no code here sets it back. To draw again it must be
 * mounted anew, for instance under another key.
 */
class Boundary extends Component<BoundaryProps, { hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  override componentDidCatch(error: unknown): void {
    this.props.onError(error);
  }

  override render() {
    return this.state.hasFailed ? null : this.props.children;
  }
}

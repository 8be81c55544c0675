import { Component, type ReactNode } from 'react';
import {
  FilePreviewError,
  PreviewErrorCategory,
  PreviewErrorType,
} from '../errors/file-preview-error.ts';
import { localErrorOf, useCurrentFile } from '../state/current-file.ts';
import { getDottedExtension } from '../state/file-extensions.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import { useViewerStore } from '../state/viewer-store.ts';

/** Turns what fails while a file is drawn into the error page of that file. */
export function ErrorBoundary({ children }: { children: ReactNode }) {
  const { previewKey, metadata, preview } = useCurrentFile();
  const { optionalIOClients } = useFileViewerContext();
  const store = useViewerStore();
  return (
    <Boundary
      // Each file starts anew, and so does one whose error is known now.
      key={`${previewKey?.serialized}:${preview.error?.type}`}
      onError={(error) => {
        const kind = preview.content?.['.tag'] ?? 'other';
        const extension = getDottedExtension(metadata?.file_name);
        const client = optionalIOClients.reportExceptionClient;
        client?.reportException(error, kind, extension, 'critical');
        store.set(localErrorOf(previewKey), toPreviewError(error));
      }}
    >
      {children}
    </Boundary>
  );
}

function toPreviewError(error: unknown): FilePreviewError {
  if (error instanceof FilePreviewError) return error;
  const message = error instanceof Error ? error.message : String(error);
  return new FilePreviewError(PreviewErrorType.Unknown, PreviewErrorCategory.Render, message);
}

interface BoundaryProps {
  onError: (error: unknown) => void;
  children: ReactNode;
}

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

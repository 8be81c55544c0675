/*
 * Shows a link card for a document that lives at a web address, and in redirect mode also asks the
 * host to go there. The address comes from the preview's document content, and the card tells
 * through onShown when the preview counts as rendered.
 */
import { FileText } from 'lucide-react';
import { useEffect } from 'react';
import { LinkCard } from '../link/link-card.tsx';
import { useLogDownloadStep, useRenderSucceededReporter } from '../logging/use-lifecycle-log.ts';
import type { RendererProps } from '../preview/renderer-props.ts';
import { documentContentOf } from '../queries/document-data.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';

/** A document that is written in a browser: a card with the way there, or that way at once. */
export function Renderer(props: RendererProps) {
  const { previewMetadata, previewSessionId, featureConfig, fileMetadata } = props;
  const { urlClient } = useFileViewerContext().optionalIOClients;
  const target = documentContentOf(previewMetadata)?.exit_url ?? '';
  // There is nothing to fetch here, so the step counts as done from the start.
  useLogDownloadStep(previewSessionId, true);
  const report = useRenderSucceededReporter(previewSessionId, props.onRenderSucceeded);
  const isLeaving = featureConfig.cloud_doc_preview_mode === 'redirect';
  useEffect(() => {
    // Only http and https addresses are followed. The empty string of a missing target fails this
    // test too, so the card simply stays.
    if (isLeaving && /^https?:/i.test(target)) urlClient?.redirect(target, false);
  }, [isLeaving, target, urlClient]);
  return (
    <LinkCard sign={FileText} name={fileMetadata.file_name} target={target} onShown={report} />
  );
}

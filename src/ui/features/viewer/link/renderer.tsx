/*
 * Loads the target of a link file and hands it to a card, with a loading view until it's there.
 * The same query result drives the download log and the error report, and the card reports success
 * once it's mounted.
 */
import { Link2 } from 'lucide-react';
import { useFetchFailure } from '../errors/use-fetch-failure.ts';
import { useLogDownloadStep, useRenderSucceededReporter } from '../logging/use-lifecycle-log.ts';
import type { RendererProps } from '../preview/renderer-props.ts';
import { ViewerLoading } from '../preview/viewer-loading.tsx';
import { linkFileQuery } from '../queries/link-file-query.ts';
import { LinkCard } from './link-card.tsx';

/** A file that holds no more than a link: a card with the way there. */
export function Renderer(props: RendererProps) {
  const { previewKey, previewMetadata, previewSessionId, setLocalError, fileMetadata } = props;
  const { data, error } = linkFileQuery.useQuery({ previewKey, previewMetadata });
  useLogDownloadStep(previewSessionId, data !== undefined);
  useFetchFailure(error, setLocalError);
  const report = useRenderSucceededReporter(previewSessionId, props.onRenderSucceeded);
  // Compares with undefined on purpose: an empty target has arrived too, and goes on to the card,
  // which then says that the file is broken.
  if (data === undefined) return <ViewerLoading />;
  return <LinkCard sign={Link2} name={fileMetadata.file_name} target={data} onShown={report} />;
}

/*
 * Fetches a document's page data and chooses what to show by its metadata: a loading view until it
 * is there, the password gate while it is locked, and otherwise the document itself. An error of
 * the query is passed on together with setLocalError.
 */
import { useFetchFailure } from '../errors/use-fetch-failure.ts';
import { useLogDownloadStep } from '../logging/use-lifecycle-log.ts';
import type { RendererProps } from '../preview/renderer-props.ts';
import { ViewerLoading } from '../preview/viewer-loading.tsx';
import { useDocDataQuery } from '../queries/use-document-pages.ts';
import { DocumentView } from './document-view.tsx';
import { PasswordGate } from './password/password-gate.tsx';

/** Documents, whose pages the cloud draws. */
export function Renderer(props: RendererProps) {
  const { previewKey, previewMetadata, previewSessionId, setLocalError } = props;
  const { data, error } = useDocDataQuery(previewKey, previewMetadata);
  const metadata = data?.metadata;
  // The comparison is with false because the value is undefined while loading; neither that nor a
  // locked document counts as downloaded.
  useLogDownloadStep(previewSessionId, metadata?.needsPassword === false);
  useFetchFailure(error, setLocalError);
  if (!metadata) return <ViewerLoading />;
  if (metadata.needsPassword) return <PasswordGate {...props} />;
  return <DocumentView {...props} metadata={metadata} />;
}

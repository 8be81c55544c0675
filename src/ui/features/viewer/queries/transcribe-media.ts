/*
 * Has a host client transcribe a recording and shares the progress and the ending among the
 * components that use the hook with the same key. A run goes through the checks in `transcribe`,
 * then to the host, and its ending is written by hand into a query entry of the viewer's client.
 * The hook puts its answer together from two shared places: the mutation cache tells whether a run
 * is going on, the entry how the last one ended. A component that mounts later therefore sees both
 * as well.
 */
import { useIsMutating, useMutation } from '@tanstack/react-query';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import type { HostClients } from '../state/host-clients.ts';
import { isRecordingContent } from '../state/is-recording-content.ts';
import type { PreviewKey } from '../state/preview-key.ts';
import type { PreviewState } from '../state/preview-state.ts';
import { transcriptQuery } from './transcript-query.ts';
import { createViewerQuery, viewerQueryClient } from './viewer-query.ts';

export interface TranscribeMediaRequest {
  previewKey: PreviewKey | undefined;
  previewMetadata: PreviewState;
  fileId: string | undefined;
  /** The link through which the file is seen. */
  sharedLinkUrl: string | undefined;
}

class TranscribeMediaError extends Error {
  override readonly name = 'TranscribeMediaError';
  /** "error_unknown", "insufficient_permissions", or what the host says. */
  readonly reason: string;

  constructor(reason: string) {
    super(`The recording wasn't transcribed: ${reason}`);
    this.reason = reason;
  }
}

/** Seconds that the host gives the work. */
const timeLimit = 900;

/** How the last request for a recording ended. Nobody is asked for it. */
const outcomeQuery = createViewerQuery<PreviewKey, { error?: unknown } | null>({
  queryRouteFilter: ['custom', 'transcribe_media'],
  getQueryKey: ({ serialized }) => [serialized],
  // Disabled, so the entry gets its values from `setQueryData`: null for no known ending, `{}` for
  // success, `{ error }` for failure.
  queryFn: async () => null,
  options: { enabled: false, gcTime: Number.POSITIVE_INFINITY, retry: false },
});

/**
 * Has a host listen to a recording and write down what is said. All who ask about the same recording see how it
 * goes. `mutateAsync` never fails: it answers true, or nothing.
 */
export function useTranscribeMediaMutation(previewKey: PreviewKey) {
  const { optionalIOClients, isLoggedIn } = useFileViewerContext();
  const { flowsClient } = optionalIOClients;
  const mutationKey = ['transcribe_media', previewKey.serialized];
  const mutation = useMutation(
    {
      mutationKey,
      networkMode: 'always',
      async mutationFn(request: TranscribeMediaRequest) {
        try {
          // The ending is stored before the mutation settles, so it's already there when
          // `isLoading` turns false.
          await transcribe(request, flowsClient, isLoggedIn);
          outcomeQuery.setQueryData(previewKey, {});
          return true;
        } catch (error) {
          outcomeQuery.setQueryData(previewKey, { error });
          return undefined;
        }
      },
    },
    viewerQueryClient,
  );
  const { data: outcome } = outcomeQuery.useQuery(previewKey);
  // Counts the runs of every component with this key; the component's own mutation object knows
  // just those that it started.
  const isLoading = useIsMutating({ mutationKey }, viewerQueryClient) > 0;
  const error = outcome?.error;
  const isSuccess = Boolean(outcome) && error === undefined;
  const reset = () => {
    outcomeQuery.setQueryData(previewKey, null);
    mutation.reset();
  };
  // The spread has to come first: the fields after it put the shared state in place of what this
  // component's own mutation says.
  return {
    ...mutation,
    data: isSuccess || undefined,
    isLoading,
    error,
    isError: error !== undefined,
    isSuccess,
    reset,
  };
}

async function transcribe(
  { previewKey, previewMetadata, fileId, sharedLinkUrl }: TranscribeMediaRequest,
  flowsClient: HostClients['flowsClient'],
  isLoggedIn: boolean,
): Promise<void> {
  if (!flowsClient || !fileId || !previewKey) throw new TranscribeMediaError('error_unknown');
  const { content } = previewMetadata;
  const permission = isRecordingContent(content) ? content.transcript_permission : undefined;
  // Content that isn't a recording passes without a permission. A recording needs "opted_in", so
  // one with no permission at all is refused.
  const isAllowed = !isRecordingContent(content) || permission?.['.tag'] === 'opted_in';
  if (!isLoggedIn || !isAllowed) throw new TranscribeMediaError('insufficient_permissions');
  const workflow = {
    template: { sequence: [{ workflow_action: { '.tag': 'transcribe_media' } }] },
    file_ids: [fileId],
    shared_link_url: sharedLinkUrl,
  };
  const { status, errorReason } = await flowsClient.submitFileWorkflow(workflow, timeLimit);
  if (status === 'success' || status === 'error') {
    // Not awaited: the mutation ends without waiting for the transcript. `isTranscriptEditEnabled`
    // is part of what identifies that query, so it has to match the value used by whoever shows
    // the transcript.
    void transcriptQuery.refetchQueries({
      previewKey,
      previewMetadata,
      isTranscriptEditEnabled: isLoggedIn,
    });
  }
  if (status === 'success') return;
  // An "error" with a reason passes the reason on; an empty reason, or a status that is neither
  // "success" nor "error", ends as "error_unknown".
  throw new TranscribeMediaError((status === 'error' && errorReason) || 'error_unknown');
}

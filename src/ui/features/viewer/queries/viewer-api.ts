/*
 * Gathers the cloud routes of the viewer in one object whose methods end in `callApiV2` of the
 * "hvk-api" service. Most are made by `call`, which binds a route and the kind of sign-in and
 * leaves the argument open. Answers that carry previews pass through `rewritePreviewUrlsForProxy`
 * first, so callers get the rewritten addresses. The service is looked up at each call, not when
 * the object is made.
 */
import type { RouteArgument, RouteName } from '#api/route-table.ts';
import { getp } from '#mesh/services.ts';
import { rewritePreviewUrlsForProxy } from './preview-proxy.ts';

/** The routes of the cloud that the viewer calls; hosts and tests may answer them in another way. */
export type ViewerApi = ReturnType<typeof createApiV2ClientShim>;

/** People who aren't signed in see shared files in the application's name. */
export function createApiV2ClientShim(isSignedIn: boolean) {
  // Fixed for the life of the object: after signing in or out, a new one has to be created.
  const auth = isSignedIn ? 'user' : 'app';
  const call =
    <Name extends RouteName>(route: Name) =>
    (argument: RouteArgument<Name>) =>
      getp('hvk-api').callApiV2(route, argument, auth);

  return {
    filesGetFileContentMetadata: call('filesGetFileContentMetadata'),
    filesGetMetadataBatch: call('filesGetMetadataBatch'),
    mediaAddonGetFeatures: () => call('mediaAddonGetFeatures')(undefined),
    // Asks as "user" whatever `isSignedIn` says, as its logged-out counterpart asks as "app". The
    // caller has to choose the right one of the two.
    async previewsGetArchiveFiles(argument: RouteArgument<'previewsGetArchiveFiles'>) {
      const api = getp('hvk-api');
      return withProxiedFiles(await api.callApiV2('previewsGetArchiveFiles', argument, 'user'));
    },
    async previewsLoggedOutGetArchiveFiles(
      argument: RouteArgument<'previewsLoggedOutGetArchiveFiles'>,
    ) {
      const api = getp('hvk-api');
      return withProxiedFiles(
        await api.callApiV2('previewsLoggedOutGetArchiveFiles', argument, 'app'),
      );
    },
    async previewsGetPreviewDataBatch(argument: RouteArgument<'previewsGetPreviewDataBatch'>) {
      const answer = await call('previewsGetPreviewDataBatch')(argument);
      // A missing list becomes an empty one, so callers can go through it without a check.
      return { ...answer, results: answer.results?.map(withProxiedPreview) ?? [] };
    },
    transcriptEditGetTranscript: call('transcriptEditGetTranscript'),
    transcriptEditCreateTranscript: call('transcriptEditCreateTranscript'),
    transcriptEditUpdateTranscript: call('transcriptEditUpdateTranscript'),
    setCustomVideoThumbnail: call('previewsSetVideoThumbnailTimestamp'),
  };
}

function withProxiedFiles<Entry extends Parameters<typeof withProxiedPreview>[0]>(answer: {
  archive_files?: Entry[];
}) {
  return { ...answer, archive_files: answer.archive_files?.map(withProxiedPreview) ?? [] };
}

function withProxiedPreview<
  Entry extends { preview?: Parameters<typeof rewritePreviewUrlsForProxy>[0] },
>(entry: Entry): Entry {
  // Copies the entry instead of changing the answer in place; one without a preview comes back as
  // the same object.
  return entry.preview ? { ...entry, preview: rewritePreviewUrlsForProxy(entry.preview) } : entry;
}

import type { TranscriptSegment } from '#api/records/search-hit.ts';
import { CloudError, checkArgument } from '../cloud-error.ts';
import type { RouteHandlers } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';
import { Workspace } from '../workspace/workspace.ts';
import { CloudFiles } from './cloud-files.ts';
import { toCaptions, toSegments } from './transcript.ts';

/** What is said in the recordings of the team's folder, and how people have corrected it. */
export const transcriptRoutes: RouteHandlers = {
  transcriptEditGetTranscript({ file_id }, context) {
    const segments = findSegments(String(file_id), context);
    return { segments, closed_captions: Buffer.from(toCaptions(segments)).toString('base64') };
  },

  /** The cloud has listened to all recordings already. */
  transcriptEditCreateTranscript({ file_id }, context) {
    return { segments: findSegments(String(file_id), context) };
  },

  transcriptEditUpdateTranscript({ file_id, segments }, context) {
    checkArgument(Array.isArray(segments), 'segments must be a list');
    findSegments(file_id, context);
    correctionsOf(context).put(file_id, segments);
    return {};
  },
};

function findSegments(fileId: string, context: RequestContext): TranscriptSegment[] {
  const { store } = context;
  const path = new CloudFiles(store).find(fileId)?.path_display;
  const item = path ? new Workspace(store).findByPath(path) : undefined;
  if (!item?.transcript) throw new CloudError('no_transcript');
  return correctionsOf(context).get(fileId)?.value ?? toSegments(item.transcript);
}

function correctionsOf({ store, team }: RequestContext) {
  return store.records<TranscriptSegment[]>('transcript', team.id);
}

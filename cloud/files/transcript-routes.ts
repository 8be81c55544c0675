/*
 * Hands out what is said in a recording, as segments or also as captions, and stores corrected
 * segments under the file's id. Each route goes through `findSegments`, which throws when there is
 * nothing to give, so the handlers need no check of their own.
 */
import type { TranscriptSegment } from '#api/records/search-hit.ts';
import { CloudError, checkArgument } from '../cloud-error.ts';
import type { RouteHandlers } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';
import { CloudFiles } from './cloud-files.ts';
import { correctedTranscripts, findTranscript } from './recordings/recording-parts.ts';
import { toCaptions } from './transcript.ts';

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
    // Called only for its error: no correction is stored for a file without a transcript.
    findSegments(file_id, context);
    correctedTranscripts(context.store, context.team.id).put(file_id, segments);
    return {};
  },
};

function findSegments(fileId: string, { store, team }: RequestContext): TranscriptSegment[] {
  const entry = new CloudFiles(store).find(fileId);
  // A file that doesn't exist and one without a transcript end in the same error.
  const segments = entry && findTranscript(entry, store, team.id);
  if (!segments) throw new CloudError('no_transcript');
  return segments;
}

/*
 * Fetches transcripts from two cloud routes and brings their segments into one shape. Each method
 * checks its id, then gives fetchSegments a source, a text for the log and the call to make;
 * fetchSegments runs it, fills in missing fields and marks each segment with its source. Failures
 * are logged and then passed on to the caller.
 */
import type { TranscriptSegment } from '#api/records/search-hit.ts';
import { getp, provide } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { Transcript } from './contract.ts';

const log = tagged('transcripts');
const cloud = getp('hvk-api');

export function startTranscriptsService() {
  return provide(
    'transcripts',
    {
      async fetchTranscript(fileId) {
        // The method is async, so an empty id becomes a rejected promise and no request is made.
        if (!fileId) throw new Error('File ID is required');
        return fetchSegments('previews', `transcript for file ${fileId}`, () =>
          cloud.callApiV2('transcriptEditGetTranscript', {
            file_id: fileId,
            feature: 'previews/client/view_transcription',
            level: { '.tag': 'caption' },
          }),
        );
      },
      async fetchTranscriptFromNzq(uuid) {
        if (!uuid) throw new Error('Result UUID is required');
        return fetchSegments('nzq', `NZQ transcript for result ${uuid}`, () =>
          cloud.callApiV2('nzqGetTranscript', { entity_uuid: uuid }),
        );
      },
    },
    { dependencies: ['hvk-api'] },
  );
}

/** @param what is fetched, for the log. */
async function fetchSegments(
  source: Transcript['source'],
  what: string,
  call: () => Promise<{ segments?: TranscriptSegment[] }>,
): Promise<Transcript[]> {
  try {
    // The call is made inside the try, so its failures are logged too. Missing segments count as
    // none.
    const { segments = [] } = await call();
    log.infoLocal(`Fetched ${what}, found ${segments.length} segments`);
    // A missing start becomes 0 and a missing end takes the start, giving a stretch of no length.
    return segments.map(({ start_time_seconds: start = 0, end_time_seconds, text = '' }) => ({
      startTimeSeconds: start,
      endTimeSeconds: end_time_seconds ?? start,
      text,
      source,
    }));
  } catch (error) {
    log.errorRemoteNoPii(`Failed to fetch ${what}`, { error });
    // Thrown again so that callers can tell a failure from an empty transcript.
    throw error;
  }
}

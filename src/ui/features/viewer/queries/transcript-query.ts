import type { TranscriptSegment } from '#api/records/search-hit.ts';
import { isRecord } from '#mesh/is-record.ts';
import { isRecordingContent } from '../state/is-recording-content.ts';
import { contentFetcher } from './content-fetcher.ts';
import { dataOf } from './fetch-outcome.ts';
import { createPreviewContentQuery } from './preview-content-query.ts';

export interface Transcript {
  segments: readonly TranscriptSegment[];
}

/** What is said in a recording. Null for recordings that nobody has listened to. */
export const transcriptQuery = createPreviewContentQuery<Transcript | null>({
  name: 'transcript',
  async read({ previewMetadata: { content } }) {
    const isRecording = isRecordingContent(content);
    if (!isRecording || !content.transcript_url) return null;
    const data = dataOf(await contentFetcher.fetchTranscriptData(content.transcript_url));
    const segments = Array.isArray(data.segments) ? data.segments : [];
    return { segments: segments.filter(isRecord) };
  },
});

import type { TranscriptSegment } from '#api/records/search-hit.ts';
import { isRecord } from '#mesh/is-record.ts';
import { isRecordingContent } from '../state/is-recording-content.ts';
import { contentFetcher } from './content-fetcher.ts';
import { dataOf } from './fetch-outcome.ts';
import { createPreviewContentQuery } from './preview-content-query.ts';

export interface Transcript {
  segments: readonly TranscriptSegment[];
}

interface Options {
  /** Gets the transcript as people have corrected it, for those who are signed in. */
  isTranscriptEditEnabled: boolean;
}

/** What is said in a recording. Null for recordings that nobody has listened to. */
export const transcriptQuery = createPreviewContentQuery<Transcript | null, Options>({
  name: 'transcript',
  identify: ({ isTranscriptEditEnabled }) => isTranscriptEditEnabled,
  async read({ previewMetadata: { content }, isTranscriptEditEnabled }) {
    const url = URL.parse((isRecordingContent(content) && content.transcript_url) || '');
    if (!url) return null;
    if (isTranscriptEditEnabled) url.searchParams.append('is_transcript_edit_enabled', '1');
    const data = dataOf(await contentFetcher.fetchTranscriptData(url.href));
    const segments = Array.isArray(data.segments) ? data.segments : [];
    return { segments: segments.filter(isRecord) };
  },
});

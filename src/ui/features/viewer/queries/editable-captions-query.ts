/*
 * Fetches one recording's corrected captions through the API client and hands them on as text,
 * cached by file id alone.
 */
import type { ViewerApi } from './viewer-api.ts';
import { createViewerQuery } from './viewer-query.ts';

/** What is said in a recording, as people have corrected it: a WebVTT file. */
export const editableCaptionsQuery = createViewerQuery<{ fileId: string; api: ViewerApi }, string>({
  queryRouteFilter: ['apiv2', 'transcript_edit:get_transcript'],
  getQueryKey: ({ fileId }) => [fileId],
  async queryFn({ fileId, api }) {
    const { segments, closed_captions } = await api.transcriptEditGetTranscript({
      file_id: fileId,
    });
    if (!segments || !closed_captions) {
      throw new Error('Unexpected response from transcript_edit:get_transcript');
    }
    // `atob` gives one character for each byte; the decoder then joins them, so that "é", sent as
    // 195 and 169, stays one letter.
    const bytes = Uint8Array.from(atob(closed_captions), (letter) => letter.charCodeAt(0));
    return new TextDecoder().decode(bytes);
  },
});

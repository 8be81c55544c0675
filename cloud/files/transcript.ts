/*
 * Turns spoken lines into the segments of a transcript, and segments into captions.
 */
import type { TranscriptSegment } from '#api/records/search-hit.ts';
import type { SpokenLine } from '../workspace/generate-items.ts';

export function toSegments(lines: readonly SpokenLine[]): TranscriptSegment[] {
  return lines.map(({ start, end, text }) => ({
    start_time_seconds: start,
    end_time_seconds: end,
    text,
  }));
}

/** A WebVTT file. */
export function toCaptions(segments: readonly TranscriptSegment[]): string {
  const cues = segments.map(
    ({ start_time_seconds, end_time_seconds, text }) =>
      `${toTime(start_time_seconds)} --> ${toTime(end_time_seconds)}\n${text}`,
  );
  return `WEBVTT\n\n${cues.join('\n\n')}\n`;
}

function toTime(seconds = 0): string {
  // Cuts the time of day out of the ISO form: 75.5 seconds become "00:01:15.500". Times have to
  // stay below 24 hours.
  return new Date(seconds * 1000).toISOString().slice(11, 23);
}

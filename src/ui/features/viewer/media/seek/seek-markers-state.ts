import { atom } from 'jotai';

/** Comments on places in the recording on screen. Hosts that have some set them. */
export interface CommentThreads {
  /** The timestamp is in seconds. */
  threads: readonly { id: string; timestamp: number }[];
  open: (id: string) => void;
}

/** What a search in the transcript has found. Hosts that have such a search set it. */
export interface TranscriptSearch {
  /** The places that were found, in seconds. */
  segments: readonly { startTime: number; endTime: number }[];
  /** How they were found, for the logs. */
  matchType?: string;
}

export const commentThreadsAtom = atom<CommentThreads | undefined>(undefined);
export const transcriptSearchAtom = atom<TranscriptSearch | undefined>(undefined);

/** The one on which the user has clicked last: the host's transcript shows it. In milliseconds since 1970. */
export const clickedTranscriptSegmentAtom = atom<
  { segmentIndex: number; timestamp: number } | undefined
>(undefined);

/** How many were found, as logs have it. */
export function bucketSegmentCount(count: number): string {
  if (count === 0) return '0';
  if (count <= 3) return '1-3';
  if (count <= 10) return '4-10';
  return count <= 20 ? '11-20' : '21+';
}

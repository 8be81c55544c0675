/**
 * The full search and its page: what other features use of it.
 */

import type { ShownResult } from '#ui/features/results/entry.ts';
import { latePart } from '#ui/page/late-part.tsx';

// Pictures and films

export { useOnVisible } from './media/use-on-visible.ts';
export { downloadSharedLinkFile } from './preview/download-shared-link-file.ts';
export { useMultimediaSearchResult } from './preview/media-preview-state.ts';
export { MediaSidePanel, type MediaSidePanelProps } from './preview/media-side-panel.tsx';
export {
  searchTranscriptAndChapters,
  searchTranscriptTerms,
  type TranscriptMatch,
} from './preview/transcript-search.ts';
export { useRequestVideoSeek, useVideoTimeSync } from './preview/use-video-time-sync.ts';

/** What a film says of what was looked for, in the rows of other features. */
export const FilmMatches = latePart<{ result: ShownResult }>(
  async () => (await import('./media/film-matches.tsx')).FilmMatches,
);

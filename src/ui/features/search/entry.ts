/**
 * The full search and its page: what other features use of it.
 */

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

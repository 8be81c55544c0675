/*
 * Puts a badge on a film whose transcript has matches and opens the media dialog from it. Which
 * film is open is kept in the preview state that the hook gives access to; this component only
 * remembers whether it was the one that opened it. That decides who draws the dialog, so that
 * several badges don't each draw one.
 */
import { useState } from 'react';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import {
  formatUpdatedAgo,
  getUpdateTime,
  type ShownResult,
  TranscriptMatchesBadge,
} from '#ui/features/results/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { MediaDialog } from '../preview/media-dialog.tsx';
import { useMultimediaSearchResult } from '../preview/media-preview-state.ts';
import { isVideoResult } from '../scrubber/use-scrubber-thumbs.ts';

/** Where a film says what was looked for. For places without a preview of their own. */
export function FilmMatches({ result }: { result: ShownResult }) {
  const isOn = useFeatureEnabled('vesk_2025_11_05_show_transcript_highlights');
  const { isOpen, setIsOpen, openMultimediaSearchResult } = useMultimediaSearchResult();
  const [isOpener, setIsOpener] = useState(false);
  // The next film may be opened from elsewhere.
  if (isOpener && !isOpen) setIsOpener(false);
  // Stands below the hooks, which have to run in the same order whether or not there is a badge.
  if (!isOn || !isVideoResult(result) || !result.transcriptHighlights) return null;
  return (
    <>
      <TranscriptMatchesBadge
        title={result.title}
        fileTypeInfo={result.fileTypeInfo}
        transcriptHighlights={result.transcriptHighlights}
        updatedAt={formatUpdatedAgo(getUpdateTime(result))}
        onOpen={() => {
          openMultimediaSearchResult(result);
          setIsOpen(true);
          // Has to go along with `setIsOpen(true)`: a render that finds this set while nothing is
          // open takes it back.
          setIsOpener(true);
        }}
      />
      {isOpener && (
        <MediaDialog
          onLaunch={({ url }) => {
            if (url) openExternalUrl(url);
          }}
        />
      )}
    </>
  );
}

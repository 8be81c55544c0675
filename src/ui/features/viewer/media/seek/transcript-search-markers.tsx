/*
 * Draws a button on the seek bar for each segment that a transcript search has found. A click
 * moves the player, stores which segment it was for others to read, and logs it twice, as a video
 * action and as a search milestone. Whether the transcript pane is open in the right sidebar
 * decides the source named in the logs, and together with a feature flag whether marks show how
 * long their segments are.
 */
import { useEffect } from 'react';
import { useIntl } from 'react-intl';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { VideoEventName } from '../../logging/video-event.ts';
import { useFileViewerContext } from '../../state/file-viewer-context.ts';
import { rightSidebarAtom, transcriptPane } from '../../state/sidebars.ts';
import { useSetViewerValue, useViewerValue } from '../../state/viewer-store.ts';
import { formatMediaTime, toPercent } from '../player/media-time.ts';
import type { Player } from '../player/player.ts';
import type { LogVideoAction } from '../use-playback-logger.ts';
import * as styles from './seek-bar.css.ts';
import {
  bucketSegmentCount,
  clickedTranscriptSegmentAtom,
  type TranscriptSearch,
} from './seek-markers-state.ts';

interface TranscriptSearchMarkersProps {
  player: Player;
  /** Seconds. */
  duration: number;
  search: TranscriptSearch;
  logVideoAction: LogVideoAction;
}

/** What a search has found in what is said. */
export function TranscriptSearchMarkers(props: TranscriptSearchMarkersProps) {
  const { player, duration, search, logVideoAction } = props;
  const { segments, matchType } = search;
  const intl = useIntl();
  const { logTranscriptSearchMilestone, featureConfig } = useFileViewerContext();
  const setClickedSegment = useSetViewerValue(clickedTranscriptSegmentAtom);
  const isBesideTranscript = useViewerValue(rightSidebarAtom) === transcriptPane;
  const source = isBesideTranscript ? 'full_preview' : 'quick_view';
  // Chapters begin where something was found; words last as long as they are spoken.
  const hasLength = isBesideTranscript && !featureConfig.enable_chapter_summary_in_transcript_pane;
  // Also keeps the effect below quiet: going from 7 segments to 8 leaves it at '4-10', so nothing
  // new is logged.
  const segmentCountBucket = bucketSegmentCount(segments.length);
  // Logs when the markers appear, and again when the bucket, the source or the match type changes.
  // The dependencies are the single values, because the fields object is new each time and would
  // log on every render.
  useEffect(() => {
    const fields = { segmentCountBucket, source, matchType };
    logTranscriptSearchMilestone?.('seekbar_markers_rendered', fields);
  }, [segmentCountBucket, source, matchType, logTranscriptSearchMilestone]);
  // The index is the segment's place in the search's list, so it has meaning only together with
  // that list. The time of the click tells two clicks on the same segment apart. Seeking doesn't
  // start a paused player here.
  const open = (segmentIndex: number, startTime: number) => {
    player.currentTime(startTime);
    setClickedSegment({ segmentIndex, timestamp: Date.now() });
    logVideoAction(VideoEventName.ClickTranscriptButton);
    logTranscriptSearchMilestone?.('segment_clicked', { segmentCountBucket, source });
  };
  return (
    // biome-ignore lint/a11y/useSemanticElements: places are no form fields
    <div
      className={styles.markers}
      role="group"
      aria-label={intl.formatMessage({
        id: 'Dp3JWM',
        defaultMessage: 'Transcript search results on seek bar',
      })}
    >
      {segments.map(({ startTime, endTime }, index) => {
        // Stands in both the tooltip and the accessible name, so that marks with otherwise equal
        // texts can be told apart.
        const formattedTime = formatMediaTime(startTime, duration);
        const label = { id: 'Fy2ddb', defaultMessage: 'Open transcript segment' };
        // In 200 seconds, a segment from 50 to 60 has its mark at a quarter of the bar. With
        // hasLength it also gets a twentieth of the bar as its width. Otherwise data-long is
        // undefined and left off the element, since the style looks for the attribute's presence
        // and not its value, and the mark keeps its fixed width.
        return (
          <Tooltip
            key={startTime}
            title={`${intl.formatMessage(label)} ${formattedTime}`}
            ariaDescription=""
          >
            <StylelessButton
              className={styles.marker}
              data-kind="transcript"
              data-long={hasLength || undefined}
              style={{
                left: toPercent(startTime, duration),
                ...(hasLength && { width: toPercent(endTime - startTime, duration) }),
              }}
              aria-label={intl.formatMessage(
                { id: '9D34Pt', defaultMessage: 'Transcript search result at {formattedTime}' },
                { formattedTime },
              )}
              onPointerEnter={() => logVideoAction(VideoEventName.HoverTranscriptButton)}
              onClick={() => open(index, startTime)}
            />
          </Tooltip>
        );
      })}
    </div>
  );
}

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
import { useMediaDuration } from '../player/player-events.ts';
import type { LogVideoAction } from '../use-playback-logger.ts';
import * as styles from './seek-bar.css.ts';
import {
  bucketSegmentCount,
  clickedTranscriptSegmentAtom,
  commentThreadsAtom,
  type TranscriptSearch,
  transcriptSearchAtom,
} from './seek-markers-state.ts';

interface SeekMarkersProps {
  player: Player;
  logVideoAction: LogVideoAction;
}

/** Where in the recording somebody has commented, and what a search has found in what is said. */
export function SeekMarkers({ player, logVideoAction }: SeekMarkersProps) {
  const intl = useIntl();
  const { logTranscriptSearchMilestone, featureConfig } = useFileViewerContext();
  const setClickedSegment = useSetViewerValue(clickedTranscriptSegmentAtom);
  const isBesideTranscript = useViewerValue(rightSidebarAtom) === transcriptPane;
  const source = isBesideTranscript ? 'full_preview' : 'quick_view';
  // Chapters begin where something was found; words last as long as they are spoken.
  const hasLength = isBesideTranscript && !featureConfig.enable_chapter_summary_in_transcript_pane;
  const duration = useMediaDuration(player);
  const comments = useViewerValue(commentThreadsAtom);
  const search = useShownSearch();
  const { segments = [], matchType } = search ?? {};
  const segmentCountBucket = bucketSegmentCount(segments.length);
  const isShown = duration !== undefined && segments.length > 0;
  useEffect(() => {
    if (!isShown) return;
    const fields = { segmentCountBucket, source, matchType };
    logTranscriptSearchMilestone?.('seekbar_markers_rendered', fields);
  }, [isShown, segmentCountBucket, source, matchType, logTranscriptSearchMilestone]);
  if (duration === undefined) return null;
  const at = (time: number) => ({ left: toPercent(time, duration) });
  const openSegment = (index: number, startTime: number) => {
    player.currentTime(startTime);
    setClickedSegment({ segmentIndex: index, timestamp: Date.now() });
    logVideoAction(VideoEventName.ClickTranscriptButton);
    logTranscriptSearchMilestone?.('segment_clicked', { segmentCountBucket, source });
  };
  return (
    <div className={styles.markers}>
      {segments.length > 0 && (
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
            const time = formatMediaTime(startTime, duration);
            const label = { id: 'Fy2ddb', defaultMessage: 'Open transcript segment' };
            return (
              <Tooltip
                key={startTime}
                title={`${intl.formatMessage(label)} ${time}`}
                ariaDescription=""
              >
                <StylelessButton
                  className={styles.marker}
                  data-kind="transcript"
                  data-long={hasLength || undefined}
                  style={{
                    ...at(startTime),
                    ...(hasLength && { width: toPercent(endTime - startTime, duration) }),
                  }}
                  aria-label={intl.formatMessage(
                    { id: '9D34Pt', defaultMessage: 'Transcript search result at {formattedTime}' },
                    { formattedTime: time },
                  )}
                  onPointerEnter={() => logVideoAction(VideoEventName.HoverTranscriptButton)}
                  onClick={() => openSegment(index, startTime)}
                />
              </Tooltip>
            );
          })}
        </div>
      )}
      {comments?.threads.map(({ id, timestamp }) => {
        const label = intl.formatMessage({ id: '9alI5R', defaultMessage: 'Open comment' });
        return (
          <Tooltip key={id} title={label} ariaDescription="">
            <StylelessButton
              className={styles.marker}
              data-kind="comment"
              style={at(timestamp)}
              aria-label={`${label} ${formatMediaTime(timestamp, duration)}`}
              onClick={() => comments.open(id)}
            />
          </Tooltip>
        );
      })}
    </div>
  );
}

/** Undefined where the host doesn't want it on the seek bar. */
export function useShownSearch(): TranscriptSearch | undefined {
  const { featureConfig } = useFileViewerContext();
  const search = useViewerValue(transcriptSearchAtom);
  return featureConfig.enable_transcript_search_in_seekbar ? search : undefined;
}

import { useEffect } from 'react';
import { useIntl } from 'react-intl';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { VideoEventName } from '../../logging/video-event.ts';
import { useFileViewerContext } from '../../state/file-viewer-context.ts';
import { useViewerValue } from '../../state/viewer-store.ts';
import { formatMediaTime, toPercent } from '../player/media-time.ts';
import type { Player } from '../player/player.ts';
import { useMediaDuration } from '../player/player-events.ts';
import type { LogVideoAction } from '../use-playback-logger.ts';
import * as styles from './seek-bar.css.ts';
import {
  bucketSegmentCount,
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
  const { logTranscriptSearchMilestone } = useFileViewerContext();
  const duration = useMediaDuration(player);
  const comments = useViewerValue(commentThreadsAtom);
  const search = useShownSearch();
  const { segments = [], matchType } = search ?? {};
  const segmentCountBucket = bucketSegmentCount(segments.length);
  const isShown = duration !== undefined && segments.length > 0;
  useEffect(() => {
    if (!isShown) return;
    const fields = { segmentCountBucket, source: 'quick_view', matchType };
    logTranscriptSearchMilestone?.('seekbar_markers_rendered', fields);
  }, [isShown, segmentCountBucket, matchType, logTranscriptSearchMilestone]);
  if (duration === undefined) return null;
  const at = (time: number) => ({ left: toPercent(time, duration) });
  const openSegment = (index: number, startTime: number) => {
    player.currentTime(startTime);
    search?.open?.(index);
    logVideoAction(VideoEventName.ClickTranscriptButton);
    const fields = { segmentCountBucket, source: 'quick_view' };
    logTranscriptSearchMilestone?.('segment_clicked', fields);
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
          {segments.map(({ startTime }, index) => {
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
                  style={at(startTime)}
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

/*
 * Lays two kinds of marks over the seek bar: results of a transcript search and comments. Both
 * come from atoms of the viewer's store and are placed by their share of the duration, so nothing
 * is drawn until that is known. Results are drawn here through TranscriptSearchMarkers, with the
 * player for seeking; a click on a comment just calls the open function that came with the
 * threads.
 */
import { useIntl } from 'react-intl';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { useFileViewerContext } from '../../state/file-viewer-context.ts';
import { useViewerValue } from '../../state/viewer-store.ts';
import { formatMediaTime, toPercent } from '../player/media-time.ts';
import type { Player } from '../player/player.ts';
import { useMediaDuration } from '../player/player-events.ts';
import type { LogVideoAction } from '../use-playback-logger.ts';
import * as styles from './seek-bar.css.ts';
import {
  commentThreadsAtom,
  type TranscriptSearch,
  transcriptSearchAtom,
} from './seek-markers-state.ts';
import { TranscriptSearchMarkers } from './transcript-search-markers.tsx';

interface SeekMarkersProps {
  player: Player;
  logVideoAction: LogVideoAction;
}

/** Where in the recording somebody has commented, and what a search has found in what is said. */
export function SeekMarkers({ player, logVideoAction }: SeekMarkersProps) {
  const intl = useIntl();
  const duration = useMediaDuration(player);
  const comments = useViewerValue(commentThreadsAtom);
  // With no segments the markers aren't mounted at all, so they don't log that they were rendered
  // either.
  const search = useShownSearch();
  if (duration === undefined) return null;
  return (
    <div className={styles.markers}>
      {search && search.segments.length > 0 && (
        <TranscriptSearchMarkers
          player={player}
          duration={duration}
          search={search}
          logVideoAction={logVideoAction}
        />
      )}
      {comments?.threads.map(({ id, timestamp }) => {
        // The tooltip shows this text alone. The button's accessible name adds the time, which
        // tells several comments apart.
        const label = intl.formatMessage({ id: '9alI5R', defaultMessage: 'Open comment' });
        return (
          <Tooltip key={id} title={label} ariaDescription="">
            <StylelessButton
              className={styles.marker}
              data-kind="comment"
              style={{ left: toPercent(timestamp, duration) }}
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
  // The atom is read whatever the flag says, as hooks must run in the same order at each render;
  // the flag decides just what is returned.
  const { featureConfig } = useFileViewerContext();
  const search = useViewerValue(transcriptSearchAtom);
  return featureConfig.enable_transcript_search_in_seekbar ? search : undefined;
}

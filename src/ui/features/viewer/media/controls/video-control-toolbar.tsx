/*
 * Lays out the seek bar and the buttons below a recording and gives them one player and one pair
 * of log functions. File metadata decides which controls appear: frame steps, the thumbnail
 * button, the quality menu and the edit button each have their own condition. It also passes on a
 * length known from the metadata, loads the pictures for the seek bar, and logs how well those
 * work. The attributes that float or hide the whole bar come from useHiddenControls and are spread
 * onto the root element.
 */
import { useCallback, useRef, useState } from 'react';
import { useIntl } from 'react-intl';
import { useNoticesAbove } from '#ui/design/snackbar/use-notices-above.ts';
import { EditButton } from '../../editor/edit-button.tsx';
import { PreviewActionContext } from '../../logging/action-context.ts';
import type { ViewerUserAction } from '../../logging/user-actions.ts';
import { VideoEventName } from '../../logging/video-event.ts';
import type { RendererProps } from '../../preview/renderer-props.ts';
import { useFileContentMetadataQuery } from '../../queries/file-content-metadata-query.ts';
import { useCurrentFileRecord } from '../../state/current-file-record.ts';
import { useFileViewerContext } from '../../state/file-viewer-context.ts';
import { ClosedCaptionsButton } from '../captions/closed-captions-button.tsx';
import * as styles from '../media.css.ts';
import { formatMediaTime } from '../player/media-time.ts';
import type { Player } from '../player/player.ts';
import { useMeasuredLength, useMediaDuration, usePlayerValue } from '../player/player-events.ts';
import type { SkipDirection } from '../player/skip-controller.ts';
import * as seekStyles from '../seek/seek-bar.css.ts';
import { SeekBar } from '../seek/seek-bar.tsx';
import { SeekMarkers, useShownSearch } from '../seek/seek-markers.tsx';
import { useThumbnailTrack } from '../seek/use-thumbnail-track.ts';
import { usePlaybackEvents } from '../use-playback-events.ts';
import { type LogVideoAction, usePlaybackLogger } from '../use-playback-logger.ts';
import { AudioTrackControl } from './audio-track-control.tsx';
import { FrameStepButton, PlayButton, RepeatButton, SkipButton } from './playback-buttons.tsx';
import { PlaybackSpeedControl } from './playback-speed-control.tsx';
import { QualityControl } from './quality-control.tsx';
import { SetThumbnailButton } from './set-thumbnail-button.tsx';
import { useFramePreciseFeature } from './use-frame-precise-feature.ts';
import { useHiddenControls } from './use-hidden-controls.ts';
import { VolumeControl } from './volume-control.tsx';

/**
 * Logs what somebody did in the toolbar. The toolbar adds the context and the search flag itself,
 * so a control passes only the action and its own fields.
 */
export type LogToolbarAction = (
  action: ViewerUserAction,
  fields?: Readonly<Record<string, unknown>>,
) => void;

/** What every control of the player gets. */
export interface ControlProps {
  player: Player;
  logToolbarAction: LogToolbarAction;
  logVideoAction: LogVideoAction;
}

interface VideoControlToolbarProps extends RendererProps {
  player: Player;
  /**
   * Told of each jump by the two skip buttons, with its direction and length, so that the view can
   * show it over the picture.
   */
  onSkip: (direction: SkipDirection, seconds: number) => void;
}

/** The controls below a film or a sound. */
export function VideoControlToolbar({ player, onSkip, ...props }: VideoControlToolbarProps) {
  const intl = useIntl();
  const { logUserAction } = useFileViewerContext();
  // No search, or one without segments, counts as 0 and so as no matches.
  const hasMatches = (useShownSearch()?.segments.length ?? 0) > 0;
  // Keeps its identity until the logger or the presence of matches changes. The search flag is
  // spread last, so it wins over a field of the same name, and it's left out entirely when there
  // are no matches.
  const logToolbarAction: LogToolbarAction = useCallback(
    (action, fields) =>
      logUserAction(action, PreviewActionContext.Toolbar, {
        ...fields,
        ...(hasMatches && { has_transcript_search_matches: 'true' }),
      }),
    [logUserAction, hasMatches],
  );
  const logVideoAction = usePlaybackLogger(player, props);
  usePlaybackEvents(player, logVideoAction);
  const controls = { player, logToolbarAction, logVideoAction };
  const { content } = props.previewMetadata;
  const file = useCurrentFileRecord();
  const { data } = useFileContentMetadataQuery({ fileId: file?.fileId, url: file?.url });
  const facts = data?.apiData?.metadata;
  const isVideo = facts?.['.tag'] === 'video';
  const hasFrameSteps = useFramePreciseFeature();
  // Number() turns a missing rate into NaN, and the || turns both NaN and 0 into undefined, which
  // hides the frame buttons. A rate of "25" becomes 25 and shows them, but only for a video and
  // with the feature on.
  const frameRate = isVideo && hasFrameSteps ? Number(facts.frame_rate) || undefined : undefined;
  // Content that isn't a video passes undefined instead of an address. The callback logs whether
  // the pictures for the bar could be loaded.
  const thumbnails = useThumbnailTrack(
    content?.['.tag'] === 'video' ? content.thumb_scrubber_vtt_url : undefined,
    (isLoaded) =>
      logVideoAction(
        isLoaded
          ? VideoEventName.ScrubberThumbnailsLoaded
          : VideoEventName.ScrubberThumbnailsFailed,
      ),
  );
  // A ref, since noting the time of a logged hover must not render the toolbar again. Starting at
  // 0 lets the first hover through.
  const lastHover = useRef(0);
  const logHover = () => {
    // At most one entry a second, counted from the last one logged: of hovers at 0, 400 and 1000
    // ms, the first and the third are logged. Without a thumbnail track there is nothing to
    // report.
    if (!thumbnails || Date.now() - lastHover.current < 1000) return;
    lastHover.current = Date.now();
    // Any state other than 'image_loaded' is logged as a failure.
    const hasWorked = thumbnails.state === 'image_loaded';
    logVideoAction(
      hasWorked
        ? VideoEventName.HoverScrubberThumbnailsSucceeded
        : VideoEventName.HoverScrubberThumbnailsFailed,
    );
  };
  // What a host may change: whether the controls hide by themselves, what stands above the seek
  // bar, and the time display. If the content above is a function, it gets the duration and a
  // setter with which it can mark the seek bar as hovered.
  const { autohideControls = false, aboveSeekBarContent: above } = props.playerControls ?? {};
  const Time = props.playerControls?.customTimeDisplay ?? TimeDisplay;
  // The precise length is preferred, and the plain one is used only if that is null or undefined.
  // A length that is missing, zero or not a number goes on as undefined, not as 0 or NaN.
  useMeasuredLength(player, Number(facts?.duration_precise ?? facts?.duration) || undefined);
  const duration = useMediaDuration(player);
  const [isBarHovered, setIsBarHovered] = useState(false);
  const hiding = useHiddenControls(player, autohideControls);
  const barRef = useRef<HTMLDivElement>(null);
  // That a recording is saved is said until somebody closes it.
  useNoticesAbove(barRef);
  return (
    <div
      ref={barRef}
      role="toolbar"
      className={styles.controls}
      {...hiding}
      aria-label={intl.formatMessage({ id: 'player_controls', defaultMessage: 'Playback' })}
    >
      {above && (
        <div className={styles.aboveSeekBar}>
          {typeof above === 'function' ? above(duration, setIsBarHovered) : above}
        </div>
      )}
      <div className={seekStyles.row}>
        <SeekBar
          player={player}
          thumbnails={thumbnails}
          onHover={logHover}
          isHovered={isBarHovered}
          timeRange={props.fileMetadata.timeRange}
        />
        <SeekMarkers player={player} logVideoAction={logVideoAction} />
      </div>
      <div className={styles.row}>
        <PlayButton player={player} />
        <SkipButton player={player} direction="backward" onSkip={onSkip} />
        <SkipButton player={player} direction="forward" onSkip={onSkip} />
        {frameRate && (
          <>
            <FrameStepButton player={player} direction="backward" frameRate={frameRate} />
            <FrameStepButton player={player} direction="forward" frameRate={frameRate} />
          </>
        )}
        <VolumeControl {...controls} />
        <Time player={player} duration={duration} />
        <span className={styles.space} />
        <PlaybackSpeedControl {...controls} />
        <RepeatButton {...controls} />
        {isVideo && <SetThumbnailButton {...controls} file={file} previewKey={props.previewKey} />}
        <AudioTrackControl {...controls} />
        {content?.['.tag'] === 'video' && content.transcode_urls_separate_resolutions && (
          <QualityControl {...controls} />
        )}
        <ClosedCaptionsButton
          {...controls}
          previewKey={props.previewKey}
          previewMetadata={props.previewMetadata}
        />
        {facts && file && (
          <EditButton
            player={player}
            file={file}
            facts={facts}
            previewKey={props.previewKey}
            previewMetadata={props.previewMetadata}
            fileMetadata={props.fileMetadata}
          />
        )}
      </div>
    </div>
  );
}

/**
 * Playback moves the clock through 'timeupdate'; 'seeked' brings it to the place where a jump has
 * ended.
 */
const timeEvents = ['timeupdate', 'seeked'];

/**
 * Both times are formatted with the same duration, since that decides the pattern: 3725 s of 7200
 * s reads 1:02:05, but 02:05 if the duration isn't known. The unknown duration itself is written
 * as zero.
 */
function TimeDisplay({ player, duration }: { player: Player; duration: number | undefined }) {
  const time = usePlayerValue(player, timeEvents, () => player.currentTime() ?? 0);
  return (
    <span className={styles.clock}>
      {formatMediaTime(time, duration)} / {formatMediaTime(duration ?? 0, duration)}
    </span>
  );
}

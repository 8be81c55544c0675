/*
 * Lays out the editor: toolbar, picture, trim bar, play button and clock around one player. The
 * history comes from above and is read here only through its current state; crops and trims go
 * back up as functions for changeHistory, and the next render hands the new state to all parts.
 * Children that act between two renders use readEdit instead of the drawn state. The player is
 * undefined at first, so whatever needs one is drawn only after it exists. Playback is held to the
 * trimmed part by listening to the player's events.
 */
import { useEffect, useRef } from 'react';
import { useIntl } from 'react-intl';
import { PreviewActionContext } from '../logging/action-context.ts';
import { ViewerUserAction } from '../logging/user-actions.ts';
import { PlayButton } from '../media/controls/playback-buttons.tsx';
import { MediaErrorMessage } from '../media/media-error-message.tsx';
import { formatMediaTime } from '../media/player/media-time.ts';
import type { Player } from '../media/player/player.ts';
import { bindPlayerEvents, usePlayerValue } from '../media/player/player-events.ts';
import { useLostConnection } from '../media/player/use-lost-connection.ts';
import { usePlayer } from '../media/player/use-player.ts';
import { useThumbnailTrack } from '../media/seek/use-thumbnail-track.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import { changeEdit, type EditHistory, type EditState } from './edit-history.ts';
import { EditToolbar } from './edit-toolbar.tsx';
import type { EditUiProps } from './edit-ui.tsx';
import * as styles from './editor.css.ts';
import { FilmStage } from './film-stage.tsx';
import { LiveFeedbackAnnouncer } from './live-feedback-announcer.tsx';
import { shortcutParts } from './shortcut-parts.tsx';
import { TrimControlBar } from './trim/trim-control-bar.tsx';
import { VideoEditingBindings } from './video-editing-bindings.tsx';

/**
 * Takes a function, not a finished history, so that a change made before the next redraw builds on
 * the one before it instead of overwriting it. EditUi ignores calls while it is saving.
 */
export type ChangeHistory = (change: (history: EditHistory) => EditHistory) => void;

export interface WorkspaceProps extends EditUiProps {
  history: EditHistory;
  /** Of the latest history, which may not have been drawn yet. */
  readEdit: () => EditState;
  changeHistory: ChangeHistory;
  isSaving: boolean;
  setIsSaving: (isSaving: boolean) => void;
  /** Closes the editor. Asks first when something would be lost. */
  onLeave: () => void;
}

export function EditorWorkspace(props: WorkspaceProps) {
  const { source, film, duration, heights, history, changeHistory } = props;
  const container = useRef<HTMLDivElement>(null);
  const player = usePlayer(container, source);
  const edit = history.currentState;
  const thumbnails = useThumbnailTrack(props.thumbnailsAddress, () => {});
  // Gets the drawn trim, so the limits of playback move along with undo and redo, too.
  usePlayedPart(player, edit.trim);
  const isLost = useLostConnection(player, props.previewKey);
  const { logUserAction } = useFileViewerContext();
  const page = useRef<HTMLDivElement>(null);
  const intl = useIntl();
  const describePlaying = (isPaused: boolean) =>
    isPaused
      ? intl.formatMessage(
          { id: 'Gy3vv2', defaultMessage: 'Play <span>(Spacebar)</span>' },
          shortcutParts,
        )
      : intl.formatMessage(
          { id: '7ytn9Q', defaultMessage: 'Pause <span>(Spacebar)</span>' },
          shortcutParts,
        );
  return (
    <div ref={page} className={styles.workspace}>
      <VideoEditingBindings player={player} changeHistory={changeHistory} />
      <EditToolbar
        {...props}
        focusTool={(tool) => {
          // The handles belong to other components and are found by their attributes. The values
          // must match exactly, including the order in "top left"; otherwise nothing is found and
          // the click does nothing.
          const handle = tool === 'trim' ? '[data-end="start"]' : '[data-edges="top left"]';
          page.current?.querySelector<HTMLElement>(handle)?.focus();
        }}
      />
      <FilmStage
        edit={edit}
        readEdit={props.readEdit}
        film={film}
        isAudio={source.isAudio}
        container={container}
        onCrop={(crop) => {
          // The old crop is taken out first and a new one is added only if there is one. An
          // uncropped picture thus has no crop key at all, rather than one that is undefined. The
          // count goes up in both cases, starting from 0 when it is missing.
          changeHistory((last) =>
            changeEdit(last, ({ crop: _, ...state }) => ({
              ...state,
              ...(crop && { crop }),
              counts: { ...state.counts, crop: (state.counts.crop ?? 0) + 1 },
            })),
          );
          const fields = { actionSurface: 'video_edit' };
          logUserAction(ViewerUserAction.AdjustCrop, PreviewActionContext.EditVideoWindow, fields);
        }}
      />
      {player && (
        <>
          <MediaErrorMessage player={player} isLost={isLost} isAudio={source.isAudio} />
          <TrimControlBar
            player={player}
            duration={duration}
            thumbnails={thumbnails}
            heights={heights}
            trim={edit.trim}
            readEdit={props.readEdit}
            onTrim={(trim) =>
              changeHistory((last) => changeEdit(last, (state) => ({ ...state, trim })))
            }
          />
          <div className={styles.foot}>
            <PlayButton player={player} describe={describePlaying} />
            <Clock player={player} duration={duration} />
          </div>
        </>
      )}
      {source.isAudio && <span className={styles.space} />}
      <LiveFeedbackAnnouncer
        edit={edit}
        duration={duration}
        film={film}
        isSaving={props.isSaving}
      />
    </div>
  );
}

const timeEvents = ['timeupdate', 'seeked'];

/**
 * A component of its own, so that the frequent time events redraw these few characters and not the
 * whole workspace. The second time is the length of the entire recording, not of the part that
 * stays.
 */
function Clock({ player, duration }: { player: Player; duration: number }) {
  const time = usePlayerValue(player, timeEvents, () => player.currentTime() ?? 0);
  return (
    <span className={styles.clock}>
      {formatMediaTime(time, duration)} / {formatMediaTime(duration, duration)}
    </span>
  );
}

/** Plays only what stays. */
function usePlayedPart(player: Player | undefined, { start, end }: { start: number; end: number }) {
  // Depends on the two numbers and not on the trim object, so a turn or a crop doesn't bind the
  // events again. What bindPlayerEvents returns is handed to React as the cleanup, which runs
  // before new limits are bound.
  useEffect(() => {
    if (!player) return;
    return bindPlayerEvents(player, {
      play() {
        const time = player.currentTime() ?? 0;
        // With a part from 10 to 20, play at 5 or at 19.9 starts over at 10, while play at 15 goes
        // on from there. Without the margin of 0.2 seconds, play just before the end would stop
        // again almost at once. A part no longer than the margin starts over at each play.
        if (time < start || time >= end - 0.2) player.currentTime(start);
      },
      timeupdate() {
        // Time updates come only a few times a second, so the pause can land slightly after the
        // end. A paused player is left alone, wherever its position is.
        if (!player.paused() && (player.currentTime() ?? 0) >= end) player.pause();
      },
    });
  }, [player, start, end]);
}

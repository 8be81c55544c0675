/*
 * Puts together the view of a recording: the player's element, a waveform for sound or a clickable
 * layer for film, the overlays, an error message and the toolbar. Until there is a player, only
 * the children and the overlays are shown. A skip made in the toolbar comes back through onSkip,
 * is kept here as state, and is drawn over the picture as a short animation. Sound has no such
 * layer, so its skips aren't shown.
 */
import { Play } from 'lucide-react';
import { type ReactNode, useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { useIntl } from 'react-intl';
import { handleOwnKeys } from '../keys/handle-own-keys.ts';
import { KeyboardBindings } from '../keys/keybinding-registry.tsx';
import { composeLayers } from '../preview/overlay-layers.ts';
import type { RendererProps } from '../preview/renderer-props.ts';
import { PreviewType } from '../state/preview-type.ts';
import { VideoControlToolbar } from './controls/video-control-toolbar.tsx';
import * as styles from './media.css.ts';
import { MediaErrorMessage } from './media-error-message.tsx';
import { playPauseSpaceBinding } from './player/play-pause-binding.ts';
import { type Player, togglePlaying } from './player/player.ts';
import { usePlayerValue } from './player/player-events.ts';
import type { SkipDirection } from './player/skip-controller.ts';
import { useLostConnection } from './player/use-lost-connection.ts';
import { SkipSecondsAnimation } from './skip-seconds-animation.tsx';
import { AudioWaveform } from './waveform/audio-waveform.tsx';

interface MediaViewProps extends RendererProps {
  player: Player | undefined;
  /** The element of the player. */
  children: ReactNode;
}

/**
 * The last jump made with the skip buttons, as the animation needs it.
 */
export interface Skip {
  direction: SkipDirection;
  /** How far the jump went. */
  seconds: number;
  /** Counts the jumps, so that one is told from the next. */
  number: number;
}

/** The picture, what lies over it, and the controls below. */
export function MediaView({ player, children, ...props }: MediaViewProps) {
  const stage = useRef<HTMLDivElement>(null);
  const [skip, setSkip] = useState<Skip>();
  const showSkip = useCallback((direction: SkipDirection, seconds: number) => {
    // The number grows even if the same jump is made twice. It serves as the React key of the
    // animation, so two skips of 10 seconds mount it twice, and the second one plays from its
    // start.
    setSkip((last) => ({ direction, seconds, number: (last?.number ?? 0) + 1 }));
  }, []);
  // The same list goes to the key handler of this element and to the registry of keyboard
  // bindings. It's kept until the player changes, and it's empty while there is none.
  const keys = useMemo(() => (player ? [playPauseSpaceBinding(player)] : []), [player]);
  const isAudio = props.previewMetadata.previewType === PreviewType.Audio;
  // Called without a player too, since hooks can't be skipped; the result is used only once there
  // is one.
  const isLost = useLostConnection(player, props.previewKey);
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: keys of what is in it
    <div className={styles.view} tabIndex={-1} onKeyDown={handleOwnKeys(keys)}>
      <KeyboardBindings name="preview_media" keyboardBindings={keys} />
      <div ref={stage} className={styles.stage}>
        {children}
        {player && isAudio && <AudioWaveform {...props} player={player} />}
        {player && !isAudio && (
          <BigPlayButtonOverlay player={player}>
            {skip && <SkipSecondsAnimation key={skip.number} player={player} {...skip} />}
          </BigPlayButtonOverlay>
        )}
        {composeLayers({}, props.activeOverlayEditor, {
          previewType: isAudio ? PreviewType.Audio : PreviewType.Video,
          ui: { scaleFactor: 1 },
          layer: { dimensions: { width: 0, height: 0 }, viewportRef: stage },
        })}
      </div>
      {player && <MediaErrorMessage player={player} isLost={isLost} isAudio={isAudio} />}
      {player && <VideoControlToolbar {...props} player={player} onSkip={showSkip} />}
    </div>
  );
}

/**
 * The events after which paused() or seeking() may answer differently.
 */
const playEvents = ['play', 'pause', 'waiting', 'seeking', 'playing', 'seeked', 'error'];

/** A click on the picture starts and stops it. */
function BigPlayButtonOverlay({ player, children }: { player: Player; children: ReactNode }) {
  const intl = useIntl();
  const [hasFailed, setHasFailed] = useState(false);
  // A film that is paused only because somebody is seeking doesn't count as resting, so the play
  // sign doesn't flash up during the seek.
  const isResting = usePlayerValue(player, playEvents, () => player.paused() && !player.seeking());
  const error = player.error();
  useEffect(() => {
    // Stays set for as long as this layer is mounted, even after the player's error is gone: the
    // play sign doesn't return. Clicks still reach togglePlaying.
    if (error) setHasFailed(true);
  }, [error]);
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the keyboard has the button below
    // biome-ignore lint/a11y/useKeyWithClickEvents: the keyboard has the button below
    <div className={styles.playArea} onClick={() => togglePlaying(player)}>
      {isResting && !hasFailed && (
        <Play
          size={96}
          fill="currentColor"
          className={styles.bigPlay}
          role="img"
          aria-label={intl.formatMessage({ id: '0t/POJ', defaultMessage: 'Play video' })}
        />
      )}
      {children}
    </div>
  );
}

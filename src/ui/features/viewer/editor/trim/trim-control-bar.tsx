/*
 * Draws a recording as a strip of frames or a waveform, dims what is cut away, and lets two
 * handles and the arrow keys change what stays. While a handle is dragged, the new trim lives in
 * local state and the player follows it; the parent hears of it through onTrim when the drag ends.
 * Key steps go to the parent at once. Both ways compute from the trim that readEdit returns, not
 * from the one drawn, and moveTrim keeps the result within its limits.
 */
import { type PointerEvent, useRef, useState } from 'react';
import { useIntl } from 'react-intl';
import { formatMediaTime, toPercent } from '../../media/player/media-time.ts';
import type { Player } from '../../media/player/player.ts';
import { useAnimationFrameLoop } from '../../media/seek/use-animation-frame-loop.ts';
import { shareAt } from '../../media/seek/use-scrubbing.ts';
import type { ThumbnailTrack } from '../../media/seek/use-thumbnail-track.ts';
import { waveformPath } from '../../media/waveform/waveform-path.ts';
import type { EditState } from '../edit-history.ts';
import * as styles from '../editor.css.ts';
import { arrowStep, useDrag } from '../use-drag.ts';
import { moveTrim, type Trim, type TrimEnd } from './move-trim.ts';

interface TrimControlBarProps {
  player: Player;
  /** In seconds. */
  duration: number;
  /**
   * The settled trim. It is drawn unless a handle is being dragged.
   */
  trim: Trim;
  /** Keys may come faster than what they have done is drawn. */
  readEdit: () => EditState;
  thumbnails: ThumbnailTrack | undefined;
  /** How loud a sound is, from its start to its end. Empty for films. */
  heights: readonly number[];
  /**
   * Called at the end of a drag or on a key step, and not when the end stayed where it was.
   */
  onTrim: (trim: Trim) => void;
}

/** The whole recording, with a handle at each end of what stays. */
export function TrimControlBar({
  player,
  duration,
  thumbnails,
  heights,
  ...props
}: TrimControlBarProps) {
  const bar = useRef<HTMLDivElement>(null);
  const place = useRef<HTMLDivElement>(null);
  // The trim under a drag, undefined otherwise. While set, it hides props.trim, so it has to be
  // cleared when the drag ends or later changes from the parent would not show.
  const [held, setHeld] = useState<Trim>();
  const trim = held ?? props.trim;
  // Writes the position straight to the element, so playback doesn't render the component again
  // for each frame.
  useAnimationFrameLoop(() => {
    // The loop may still run when the player is already disposed, and then its time must not be
    // read.
    if (!place.current || player.isDisposed()) return;
    place.current.style.left = toPercent(player.currentTime() ?? 0, duration);
  });
  const handle = (end: TrimEnd) => {
    // Starts from the settled trim, because a drag reports its whole way since the press. With a
    // start at 10, ways of 1 s and then 2 s give 11 and 12; added to the held trim they would give
    // 13.
    const move = (seconds: number) => moveTrim(props.readEdit().trim, end, seconds, duration);
    // On a bar 800 pixels wide and a recording of 60 s, 40 pixels are 3 s. The 1 avoids a division
    // by zero while the bar has no width.
    const secondsOf = (pixels: number) => (pixels / (bar.current?.clientWidth || 1)) * duration;
    const onStep = (seconds: number) => {
      const next = move(seconds);
      // A step against a limit changes nothing: a start at 0 moved by -1 is clamped to 0 again, so
      // neither the player nor the parent is called.
      if (next[end] === props.readEdit().trim[end]) return;
      player.currentTime(next[end]);
      props.onTrim(next);
    };
    return {
      end,
      trim,
      duration,
      onMove(pixels: number) {
        const next = move(secondsOf(pixels));
        setHeld(next);
        player.currentTime(next[end]);
      },
      // Goes through onStep, so a finished drag is settled by the same check and the same calls as
      // a key press.
      onEnd(pixels: number) {
        setHeld(undefined);
        onStep(secondsOf(pixels));
      },
      onStep,
    };
  };
  // Keeps the player within what stays: with a trim from 10 to 50 of 60 s, a press at a share of
  // 0.05 means 3 s and goes to 10. Primary presses on a handle don't get here, as useDrag stops
  // them.
  const seek = (event: PointerEvent<HTMLElement>) => {
    const time = shareAt(event) * duration;
    player.currentTime(Math.min(trim.end, Math.max(trim.start, time)));
  };
  return (
    <div
      ref={bar}
      className={styles.strip}
      data-sound={heights.length > 0 || undefined}
      onPointerDown={seek}
    >
      <Strip thumbnails={thumbnails} heights={heights} />
      <div className={styles.cutAway} style={{ left: 0, width: toPercent(trim.start, duration) }} />
      <div
        className={styles.cutAway}
        style={{ right: 0, width: toPercent(duration - trim.end, duration) }}
      />
      <div
        className={styles.kept}
        style={{
          left: toPercent(trim.start, duration),
          right: toPercent(duration - trim.end, duration),
        }}
      >
        <span className={styles.length}>{formatMediaTime(trim.end - trim.start, duration)}</span>
      </div>
      <div ref={place} className={styles.place} />
      <TrimHandle {...handle('start')} />
      <TrimHandle {...handle('end')} />
    </div>
  );
}

const tiles = 10;

function Strip({ thumbnails, heights }: Pick<TrimControlBarProps, 'thumbnails' | 'heights'>) {
  const frames = thumbnails?.frames ?? [];
  // Takes the frame at the middle of each tile's span. Of 25 frames, tile 0 gets floor(0.05 × 25)
  // = 1 and tile 9 gets floor(0.95 × 25) = 23. With fewer frames than tiles, some repeat; with
  // none, no tiles are drawn.
  const shown = Array.from({ length: frames.length ? tiles : 0 }, (_, tile) =>
    frames.at(Math.floor(((tile + 0.5) / tiles) * frames.length)),
  );
  return (
    <div className={styles.frames}>
      {heights.length > 0 && (
        <svg aria-hidden viewBox="0 0 800 60" preserveAspectRatio="none" className={styles.sound}>
          <path d={waveformPath(heights, 800, 60)} />
        </svg>
      )}
      {shown.map((frame, tile) => {
        // Splits the crop: its place becomes a negative background offset that pulls the right
        // part of the image into view, and the rest goes into the style as the tile's size.
        const { x = 0, y = 0, ...size } = frame?.crop ?? {};
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: a tile is known by its place
          <div key={tile} className={styles.tile}>
            <div
              style={{
                ...size,
                background: `url("${frame?.url}") ${-x}px ${-y}px no-repeat`,
              }}
            />
          </div>
        );
      })}
    </div>
  );
}

interface TrimHandleProps {
  end: TrimEnd;
  trim: Trim;
  duration: number;
  /** Gets how far the pointer has moved since the press, in pixels. */
  onMove: (pixels: number) => void;
  onEnd: (pixels: number) => void;
  onStep: (seconds: number) => void;
}

function TrimHandle({ end, trim, duration, onMove, onEnd, onStep }: TrimHandleProps) {
  const intl = useIntl();
  // The handlers take only the first of the two distances that useDrag passes, so vertical
  // movement has no effect.
  const drag = useDrag({ onMove, onEnd });
  const timeStamp = formatMediaTime(trim[end], duration);
  const label =
    end === 'start'
      ? {
          id: 'Lz9Zn2',
          defaultMessage: 'Minimum trim position: {timeStamp}. Use arrow keys to adjust',
        }
      : {
          id: '8l1nHe',
          defaultMessage: 'Maximum trim position: {timeStamp}. Use arrow keys to adjust',
        };
  return (
    <div
      role="slider"
      tabIndex={0}
      className={styles.trimHandle}
      data-end={end}
      style={{ left: toPercent(trim[end], duration) }}
      aria-label={intl.formatMessage(label, { timeStamp })}
      aria-valuemin={0}
      aria-valuemax={duration}
      aria-valuenow={trim[end]}
      aria-valuetext={timeStamp}
      {...drag}
      onKeyDown={(event) => {
        // A whole second, or a tenth with Shift held.
        const step = arrowStep(event.key, event.shiftKey ? 0.1 : 1);
        if (!step) return;
        // Keeps the arrow keys from scrolling the page as well; the next call keeps them from key
        // handlers further out.
        event.preventDefault();
        event.stopPropagation();
        // Up has a negative y, so subtracting it makes Right and Up move later, Left and Down
        // earlier.
        onStep(step.x - step.y);
      }}
    >
      <span className={styles.trimTime}>{timeStamp}</span>
    </div>
  );
}

/*
 * Draws a slider for a recording and turns pointer and keys into seeks. The player holds the time,
 * and it reaches the screen in two ways: a loop writes the widths of the bars for each frame,
 * while React state serves the values for screen readers and the thumbnail under the pointer.
 * Pressing and dragging is left to useScrubbing, and keys go through placeAfterKey. Whatever needs
 * a share of the whole waits for the duration.
 */
import { type KeyboardEvent, type PointerEvent, useRef, useState } from 'react';
import { useIntl } from 'react-intl';
import type { TimeRange } from '../../state/current-file.ts';
import { formatMediaTime, toPercent } from '../player/media-time.ts';
import type { Player } from '../player/player.ts';
import { useMediaDuration, usePlayerValue } from '../player/player-events.ts';
import * as styles from './seek-bar.css.ts';
import { ThumbnailBox } from './thumbnail-box.tsx';
import { useAnimationFrameLoop } from './use-animation-frame-loop.ts';
import { shareAt, useScrubbing } from './use-scrubbing.ts';
import type { ThumbnailTrack } from './use-thumbnail-track.ts';

interface SeekBarProps {
  player: Player;
  thumbnails: ThumbnailTrack | undefined;
  onHover: () => void;
  /** Looks as if the pointer were on it. */
  isHovered: boolean;
  /** The part that the file is about. */
  timeRange: TimeRange | undefined;
}

/**
 * Outside the component, so that usePlayerValue gets the same array at each render.
 */
const timeEvents = ['timeupdate', 'seeked'];

/** Where the recording is, and the way to another place in it: by pointer and by arrow keys. */
export function SeekBar({ player, thumbnails, onHover, isHovered, timeRange }: SeekBarProps) {
  const intl = useIntl();
  const played = useRef<HTMLDivElement>(null);
  const loaded = useRef<HTMLDivElement>(null);
  const duration = useMediaDuration(player);
  const time = usePlayerValue(player, timeEvents, () => player.currentTime() ?? 0);
  // Pixels along the bar, and undefined while the pointer is elsewhere, which hides the thumbnail
  // box.
  const [hovered, setHovered] = useState<{ offset: number; width: number }>();
  const scrubbing = useScrubbing(player);
  // Writes to the elements directly, so the bars move smoothly without a render per frame. The JSX
  // sets no width on them, so a render doesn't undo this.
  useAnimationFrameLoop(() => {
    // A frame may still come after the player is gone.
    if (player.isDisposed()) return;
    if (played.current) played.current.style.width = toPercent(player.currentTime() ?? 0, duration);
    if (loaded.current) loaded.current.style.width = toPercent(player.bufferedEnd(), duration);
  });
  // shareAt keeps the share between 0 and 1, so the offset stays on the bar even when a captured
  // pointer leaves it: a share of 0.25 on 800 pixels gives 200.
  const follow = (event: PointerEvent<HTMLElement>) => {
    const { width } = event.currentTarget.getBoundingClientRect();
    setHovered({ offset: shareAt(event) * width, width });
  };
  // 0 while the duration is unknown, so that the slider's values are numbers from the start.
  const total = duration ?? 0;
  const shown = (at: number) => formatMediaTime(at, duration);
  return (
    <div
      role="slider"
      tabIndex={0}
      className={styles.bar}
      data-hovered={isHovered || undefined}
      aria-label={intl.formatMessage({
        id: '0/XaLM',
        defaultMessage: 'Seek in audio/video file',
      })}
      aria-valuemin={0}
      aria-valuemax={Math.round(total)}
      aria-valuenow={Math.round(time)}
      aria-valuetext={`${shown(time)} / ${shown(total)}`}
      onKeyDown={(event) => {
        // Not the time that is drawn: keys may come faster.
        const target = placeAfterKey(event, player.currentTime() ?? 0, total);
        // Other keys, such as Tab, keep their usual effect.
        if (target === undefined) return;
        event.preventDefault();
        // Handlers further up that also listen for arrows don't act on the same press.
        event.stopPropagation();
        // placeAfterKey may overshoot. In 120 seconds, the left arrow at 3 gives -2 and goes to 0;
        // the right arrow at 118 gives 123 and goes to 120.
        player.currentTime(Math.min(total, Math.max(0, target)));
      }}
      {...scrubbing}
      onPointerEnter={onHover}
      onPointerMove={(event) => {
        // This handler stands after the spread and replaces the one of useScrubbing, so it has to
        // call that one itself, or dragging would stop working.
        follow(event);
        scrubbing.onPointerMove(event);
      }}
      onPointerLeave={() => setHovered(undefined)}
    >
      <div className={styles.track}>
        <div ref={loaded} className={styles.loaded} />
        <div ref={played} className={styles.played} />
        {duration && timeRange && <RangeMarker timeRange={timeRange} duration={duration} />}
      </div>
      {hovered && duration && (
        <ThumbnailBox
          {...hovered}
          time={(hovered.offset / hovered.width) * duration}
          duration={duration}
          thumbnails={thumbnails}
        />
      )}
    </div>
  );
}

interface RangeMarkerProps {
  timeRange: TimeRange;
  /** In seconds. */
  duration: number;
}

/** The part of a recording that the file is about. */
function RangeMarker({ timeRange: { start, end }, duration }: RangeMarkerProps) {
  // A missing end, or one of 0, means up to the end of the recording: with a start of 30 in 120
  // seconds, the range begins at a quarter and covers the other three.
  const place = {
    left: toPercent(start, duration),
    width: toPercent((end || duration) - start, duration),
  };
  return <div className={styles.range} data-testid="time-range" style={place} />;
}

/** Seconds for an arrow key. */
const step = 5;

/**
 * Gives the new time without limits, or undefined for a key that doesn't move the slider. Page
 * keys go a tenth of the whole: 60 seconds in a recording of 600.
 */
function placeAfterKey({ key }: KeyboardEvent, time: number, total: number): number | undefined {
  switch (key) {
    case 'ArrowLeft':
    case 'ArrowDown':
      return time - step;
    case 'ArrowRight':
    case 'ArrowUp':
      return time + step;
    case 'PageDown':
      return time - total / 10;
    case 'PageUp':
      return time + total / 10;
    case 'Home':
      return 0;
    case 'End':
      return total;
    default:
      return undefined;
  }
}

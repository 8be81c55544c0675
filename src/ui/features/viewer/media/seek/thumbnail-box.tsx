import { useIntl } from 'react-intl';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { formatMediaTime } from '../player/media-time.ts';
import * as styles from './seek-bar.css.ts';
import type { ThumbnailTrack } from './use-thumbnail-track.ts';

interface ThumbnailBoxProps {
  /** How far the pointer is from the start of the bar, in pixels. */
  offset: number;
  /** The width of the bar, in pixels. */
  width: number;
  /** The time under the pointer, in seconds. */
  time: number;
  duration: number;
  /** Undefined for recordings without pictures. */
  thumbnails: ThumbnailTrack | undefined;
}

/** Pixels. */
const boxWidth = 160;

/** What is to be seen at the time under the pointer. It stays within the ends of the bar. */
export function ThumbnailBox({ offset, width, time, duration, thumbnails }: ThumbnailBoxProps) {
  const intl = useIntl();
  const left = Math.max(0, Math.min(offset - boxWidth / 2, width - boxWidth));
  const frame =
    thumbnails?.state === 'image_loaded'
      ? thumbnails.frames.find(({ startTime, endTime }) => startTime <= time && time <= endTime)
      : undefined;
  const { x = 0, y = 0, ...size } = frame?.crop ?? {};
  return (
    <div className={styles.box} style={{ left, width: boxWidth }}>
      {thumbnails?.state === 'requesting' && (
        <div className={styles.waiting}>
          <Spinner
            size="small"
            aria-valuetext={intl.formatMessage({
              id: '3Unj79',
              defaultMessage: 'Loading video thumbnail',
            })}
          />
        </div>
      )}
      {frame && (
        <div
          className={styles.frame}
          data-testid="seek-thumbnail"
          style={{
            ...size,
            backgroundImage: `url("${frame.url}")`,
            backgroundPosition: `${-x}px ${-y}px`,
          }}
        />
      )}
      <span className={styles.time}>{formatMediaTime(time, duration)}</span>
    </div>
  );
}

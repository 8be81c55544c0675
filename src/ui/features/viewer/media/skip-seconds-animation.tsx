import { FastForward, Rewind } from 'lucide-react';
import { useIntl } from 'react-intl';
import * as styles from './media.css.ts';
import type { Skip } from './media-view.tsx';
import type { Player } from './player/player.ts';

/** Pixels of a picture that has room for it. */
const leastWidth = 216;

/** Says for a moment how far a jump went. */
export function SkipSecondsAnimation({
  player,
  direction,
  seconds,
}: Pick<Skip, 'direction' | 'seconds'> & { player: Player }) {
  const intl = useIntl();
  if (seconds === 0 || pictureWidth(player) < leastWidth) return null;
  const isForward = direction === 'forward';
  const title = isForward
    ? { id: 'jt++0n', defaultMessage: 'Fastforwarding {duration} seconds' }
    : { id: '8RzWrj', defaultMessage: 'Rewinding {duration} seconds' };
  const Arrows = isForward ? FastForward : Rewind;
  return (
    <div
      role="status"
      className={styles.skipped}
      title={intl.formatMessage(title, { duration: seconds })}
    >
      <Arrows size={32} aria-hidden />
      {intl.formatMessage(
        { id: 'IoHEk2', defaultMessage: '{duration} sec' },
        { duration: seconds },
      )}
    </div>
  );
}

/** Without the empty room beside it. Small films have no room for signs, however large they are shown. */
function pictureWidth(player: Player): number {
  const [width, height] = [player.currentWidth(), player.currentHeight()];
  const shape = player.videoWidth() / player.videoHeight();
  return Number.isFinite(shape) ? Math.min(width, height * shape, player.videoWidth()) : width;
}

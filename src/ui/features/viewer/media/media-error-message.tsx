import { useIntl } from 'react-intl';
import * as styles from './media.css.ts';
import type { Player } from './player/player.ts';
import { usePlayerValue } from './player/player-events.ts';

const events = ['error', 'loadstart'];

const connectionLost = 2;

const messages: Readonly<Record<number, { id: string; defaultMessage: string }>> = {
  1: { id: 'Bs5myr', defaultMessage: 'The media download was canceled.' },
  2: {
    id: 'RhwICR',
    defaultMessage:
      'The media connection was lost, please confirm you are connected to the internet.',
  },
  3: {
    id: 'ZdqtWu',
    defaultMessage: 'This media is corrupted or in a format that cannot be played on your browser.',
  },
};

const otherwise = {
  id: '1pspG4',
  defaultMessage: 'This media is either unavailable or not supported by your browser.',
};

/** Why a recording has stopped. The rest of the viewer goes on. */
export function MediaErrorMessage({ player, isLost }: { player: Player; isLost: boolean }) {
  const intl = useIntl();
  const error = usePlayerValue(player, events, () => player.error());
  const code = isLost ? connectionLost : error?.code;
  if (!code) return null;
  return (
    <div role="alert" className={styles.error}>
      {intl.formatMessage(messages[code] ?? otherwise)}
    </div>
  );
}

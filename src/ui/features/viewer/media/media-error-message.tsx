/*
 * Shows one message below the picture when a recording can't be played, or when only its sound
 * can. Three sources are put in order: a lost connection, then the player's own error, then a film
 * that has loaded without a visible picture. All three become a number that picks the text, and
 * without a number nothing is rendered.
 */
import { useIntl } from 'react-intl';
import { useFileContentMetadataQuery } from '../queries/file-content-metadata-query.ts';
import { useCurrentFileRecord } from '../state/current-file-record.ts';
import * as styles from './media.css.ts';
import type { Player } from './player/player.ts';
import { usePlayerValue } from './player/player-events.ts';

/**
 * With 'loadstart' the error is read again as a new source begins to load, so an old message can
 * go.
 */
const events = ['error', 'loadstart'];

/**
 * Keys of the messages below, for the two cases found without an error from the player.
 */
const [connectionLost, notPlayable] = [2, 3];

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

interface MediaErrorMessageProps {
  player: Player;
  isLost: boolean;
  isAudio: boolean;
}

/** Why a recording has stopped, or is only heard. The rest of the viewer goes on. */
export function MediaErrorMessage({ player, isLost, isAudio }: MediaErrorMessageProps) {
  const intl = useIntl();
  const error = usePlayerValue(player, events, () => player.error());
  const isUnseen = useUnseenPicture(player, isAudio);
  // A lost connection hides whatever error the player reports. An error with code 4 has no text of
  // its own below and gets the general one.
  const code = isLost ? connectionLost : (error?.code ?? (isUnseen ? notPlayable : undefined));
  if (!code) return null;
  return (
    <div role="alert" className={styles.error}>
      {intl.formatMessage(messages[code] ?? otherwise)}
    </div>
  );
}

const pictureEvents = ['loadstart', 'loadedmetadata', 'resize'];

/** Of a film whose picture it can't read, the browser plays the sound without a word. Some films have only sound. */
function useUnseenPicture(player: Player, isAudio: boolean): boolean {
  const file = useCurrentFileRecord();
  const { data } = useFileContentMetadataQuery({ fileId: file?.fileId, url: file?.url });
  const facts = data?.apiData?.metadata;
  const isBlack = usePlayerValue(
    player,
    pictureEvents,
    () => player.readyState() > 0 && player.videoWidth() === 0,
  );
  // A width of 0 means something only once metadata is there, hence the check of readyState. The
  // server must also name a codec for the video, or a film that has only sound would be reported
  // as broken.
  return isBlack && !isAudio && facts?.['.tag'] === 'video' && Boolean(facts.codec);
}

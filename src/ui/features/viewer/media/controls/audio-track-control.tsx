/*
 * Offers a menu of sound tracks when the player has two or more, and nothing otherwise. The tracks
 * are read from the player at its events and labelled by language; a choice is logged, marked in
 * the menu, enabled on the track and then announced by an event on the player. The captions button
 * listens for that event, so it must come after the track is enabled.
 */
import { AudioLines } from 'lucide-react';
import { useState } from 'react';
import { useIntl } from 'react-intl';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { DropdownMenu } from '#ui/design/menu/dropdown-menu.tsx';
import { ViewerUserAction } from '../../logging/user-actions.ts';
import { usePlayerValue } from '../player/player-events.ts';
import { readAudioTracks } from '../player/read-tracks.ts';
import { labelAudioTracks } from './label-audio-tracks.ts';
import type { ControlProps } from './video-control-toolbar.tsx';

const Tracks = createGlyph(AudioLines);
const events = ['loadedmetadata', 'canplay'];

/** Which of several sound tracks is heard. */
export function AudioTrackControl({ player, logToolbarAction }: ControlProps) {
  const intl = useIntl();
  // An index into the list, starting at the first track. The mark in the menu follows it, not the
  // tracks' own `enabled` flags.
  const [selected, setSelected] = useState(0);
  const tracks = usePlayerValue(player, events, readAudioTracks);
  // Must stay below the hooks, since the number of tracks can change between renders.
  if (tracks.length < 2) return null;
  const label = intl.formatMessage({ id: '4A2BFh', defaultMessage: 'Audio Track' });
  const choose = (index: number) => {
    // `selected` is the value of this render, so it is still the old track: going from the first
    // to the third logs "0" and "2".
    logToolbarAction(ViewerUserAction.AudioTrackChanged, {
      current_track_value: String(selected),
      new_track_value: String(index),
    });
    setSelected(index);
    const track = tracks[index];
    if (track) track.enabled = true;
    // Captions belong to one of the tracks.
    player.trigger('audiotrackchange');
  };
  return (
    <DropdownMenu
      placement="top-end"
      minWidth={200}
      onToggle={(isOpen) => {
        if (isOpen) logToolbarAction(ViewerUserAction.AudioTrackSubmenuOpened);
      }}
      anchor={
        <IconButton
          variant="borderless"
          size="small"
          iconSize={18}
          title={label}
          aria-label={label}
        >
          <UIIcon src={Tracks} />
        </IconButton>
      }
      config={{
        sections: [
          labelAudioTracks(tracks, intl).map((title, index) => ({
            key: String(index),
            title,
            selected: index === selected,
            onClick: () => choose(index),
          })),
        ],
      }}
    />
  );
}

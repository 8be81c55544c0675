/*
 * A mute button with a slider for the volume. Each change goes to the player, which makes it
 * heard, and to the viewer's atoms, from which the button and the slider are drawn and which all
 * recordings of the viewer share. Volume and mute are kept apart, so muting doesn't lose the
 * volume set before.
 */
import { Volume2, VolumeX } from 'lucide-react';
import { useEffect, useRef } from 'react';
import { useIntl } from 'react-intl';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { Slider } from '#ui/design/slider/slider.tsx';
import { ToolbarIcon } from '../../controls/toolbar-icon.tsx';
import { ViewerUserAction } from '../../logging/user-actions.ts';
import { useSetViewerValue, useViewerValue } from '../../state/viewer-store.ts';
import * as styles from '../media.css.ts';
import { mutedAtom, volumeAtom } from '../media-state.ts';
import type { ControlProps } from './video-control-toolbar.tsx';

const Loud = createGlyph(Volume2);
const Silent = createGlyph(VolumeX);

/** Milliseconds after the last change until it's logged. */
const logDelay = 200;

export function VolumeControl({ player, logToolbarAction }: ControlProps) {
  const intl = useIntl();
  const [volume, isMuted] = [useViewerValue(volumeAtom), useViewerValue(mutedAtom)];
  const [storeVolume, storeMuted] = [useSetViewerValue(volumeAtom), useSetViewerValue(mutedAtom)];
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  // A log entry still waiting when the control goes away is dropped.
  useEffect(() => () => clearTimeout(timer.current), []);
  const setMuted = (value: boolean) => {
    player.muted(value);
    storeMuted(value);
  };
  const setVolume = (value: number) => {
    player.volume(value);
    storeVolume(value);
    // Zero counts as muted, and any other value ends the mute, so moving the slider of a muted
    // film makes it heard again.
    setMuted(value === 0);
    // Dragging brings many changes; each one cancels the entry before it, so a drag without a
    // pause of 200 ms is logged once.
    clearTimeout(timer.current);
    timer.current = setTimeout(() => logToolbarAction(ViewerUserAction.SetVolume), logDelay);
  };
  // Muted shows as 0 while the stored volume stays: 0.256 reads 26%, then 0% when muted, then 26%
  // again.
  const percent = isMuted ? 0 : Math.round(volume * 100);
  return (
    <div className={styles.volume}>
      <ToolbarIcon
        size="small"
        label={
          isMuted
            ? intl.formatMessage({ id: 'JA+u8v', defaultMessage: 'Unmute' })
            : intl.formatMessage({ id: 'WHbJ1o', defaultMessage: 'Mute' })
        }
        icon={isMuted ? Silent : Loud}
        onClick={() => {
          // After the slider was dragged to 0, unmuting alone would leave the film silent, so the
          // volume goes to full first.
          if (isMuted && volume === 0) setVolume(1);
          setMuted(!isMuted);
          logToolbarAction(isMuted ? ViewerUserAction.SetUnmuted : ViewerUserAction.SetMuted);
        }}
      />
      <div className={styles.volumeSlider}>
        <Slider
          aria-label={intl.formatMessage({ id: 'AijADj', defaultMessage: 'Volume' })}
          aria-valuetext={intl.formatMessage(
            { id: 'volume_value', defaultMessage: '{percent}% volume' },
            { percent },
          )}
          // Browsers read the plain number, whatever text stands beside it.
          value={percent}
          labelFn={() => `${percent}%`}
          onChange={(next) => setVolume(next / 100)}
        />
      </div>
    </div>
  );
}

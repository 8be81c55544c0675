/*
 * Shows the playback rate on a button and opens a slider from 0.5 to 3 to change it. Each move of
 * the slider sets the player's rate, keeps it in state for the label, and is logged twice, as a
 * video event and as a toolbar action. The rate starts at 1 and is not read back from the player.
 */
import { useRef, useState } from 'react';
import { useIntl } from 'react-intl';
import { Button } from '#ui/design/button/button.tsx';
import { tabbableElements } from '#ui/design/element/tabbable-elements.ts';
import { Menu } from '#ui/design/menu/menu.ts';
import { Slider } from '#ui/design/slider/slider.tsx';
import { ViewerUserAction } from '../../logging/user-actions.ts';
import { VideoEventName } from '../../logging/video-event.ts';
import * as styles from '../media.css.ts';
import type { ControlProps } from './video-control-toolbar.tsx';

export function PlaybackSpeedControl({ player, logToolbarAction, logVideoAction }: ControlProps) {
  const intl = useIntl();
  const [rate, setRate] = useState(1);
  const panel = useRef<HTMLDivElement>(null);
  const speed = intl.formatMessage({ id: 'LUMNtW', defaultMessage: 'Speed' });
  // At least one decimal, so that whole rates look like the others: in English 1 becomes "1.0x"
  // and 1.5 becomes "1.5x".
  const shown = intl.formatMessage(
    { id: 'nu0Yus', defaultMessage: '{rate}x' },
    { rate: intl.formatNumber(rate, { minimumFractionDigits: 1 }) },
  );
  // Gets a value that the slider's handler has rounded to tenths: 1.2000000000000002 becomes 12 /
  // 10 = 1.2, so the player and the log are spared the tail of the sum. In the log, `rate` is
  // still the old one, as state changes only with the next render.
  const change = (next: number) => {
    player.playbackRate(next);
    setRate(next);
    logVideoAction(VideoEventName.ChangePlaybackRate, {
      old_playback_rate: String(rate),
      new_playback_rate: String(next),
    });
    logToolbarAction(ViewerUserAction.ChangeSpeed);
  };
  return (
    <Menu.Wrapper closeOnBlur closeOnSelection={false}>
      {({ getTriggerProps, getContentProps }) => (
        <>
          <Button
            variant="borderless"
            size="small"
            title={speed}
            aria-label={`${speed}: ${shown}`}
            {...getTriggerProps()}
          >
            {shown}
          </Button>
          <Menu.Content
            {...getContentProps()}
            placement="top"
            minWidth={200}
            // There is no row that the arrow keys could go to.
            onContentOpened={() => panel.current && tabbableElements(panel.current)[0]?.focus()}
          >
            <div ref={panel} className={styles.speedSlider}>
              <Slider
                aria-label={speed}
                aria-valuetext={shown}
                min={0.5}
                max={3}
                step={0.1}
                value={rate}
                labelFn={() => shown}
                onChange={(value) => change(Math.round(value * 10) / 10)}
              />
            </div>
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
}

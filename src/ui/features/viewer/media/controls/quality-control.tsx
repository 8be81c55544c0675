/*
 * Lets the user pick one of the film's quality levels or leave the choice to the player, and tells
 * the host which quality is in use. The levels are read from the player at its events; a choice is
 * applied to the player and then announced by an event, which brings the new state back into the
 * menu. Reports to the host follow the label of the selected level, whoever changed it.
 */
import { useEffect, useRef } from 'react';
import { useIntl } from 'react-intl';
import { Button } from '#ui/design/button/button.tsx';
import { DropdownMenu } from '#ui/design/menu/dropdown-menu.tsx';
import { useViewerHandles } from '../../controls/viewer-handles.tsx';
import { VideoEventName } from '../../logging/video-event.ts';
import * as styles from '../media.css.ts';
import { usePlayerValue } from '../player/player-events.ts';
import { chooseQuality, readQualities } from '../player/quality-levels.ts';
import type { ControlProps } from './video-control-toolbar.tsx';

/**
 * The last is triggered by this control itself, after a choice.
 */
const events = ['loadedmetadata', 'mediachange', 'qualitychosen'];

/** How sharp a film is, where there are several ways to get it. */
export function QualityControl({ player, logVideoAction }: ControlProps) {
  const intl = useIntl();
  const { onSelectVideoQuality } = useViewerHandles();
  const qualities = usePlayerValue(player, events, readQualities);
  // A ref, since it only travels from the click to the next report and needs no render.
  const isUserSelected = useRef(false);
  const { levels = [], selected, isAutomatic = true } = qualities ?? {};
  const label = selected?.label;
  // The last level counts as the lowest: with 1080p, 720p and 360p in that order, only 360p gives
  // true.
  const isLowestAvailable = label !== undefined && levels.at(-1)?.label === label;
  const report = useRef(onSelectVideoQuality);
  useEffect(() => {
    report.current = onSelectVideoQuality;
  });
  // Runs when the label changes, so a switch that the player makes by itself is reported too.
  useEffect(() => {
    if (!label) return;
    report.current?.({
      qualityLabel: label,
      isLowestAvailable,
      isUserSelected: isUserSelected.current,
    });
    // Used up by one report, so that a later automatic switch isn't put down to the user.
    isUserSelected.current = false;
  }, [label, isLowestAvailable]);
  if (levels.length === 0) return null;
  const choose = (key: string, qualityLabel: string) => {
    isUserSelected.current = true;
    // Going to automatic may leave the level as it is, and then the effect above wouldn't run; so
    // this choice is reported at once.
    if (key === 'auto') {
      report.current?.({ qualityLabel, isUserSelected: true, isLowestAvailable: false });
    }
    // Before the event, whose listeners read the qualities again and would otherwise find the old
    // choice.
    chooseQuality(player, key);
    player.trigger('qualitychosen');
    logVideoAction(VideoEventName.ChangeVideoQuality, { video_quality: qualityLabel });
  };
  const name = intl.formatMessage({ id: 'ENP1m1', defaultMessage: 'Quality' });
  const badge = (text: string | undefined) => text && <span className={styles.badge}>{text}</span>;
  return (
    <DropdownMenu
      placement="top-end"
      minWidth={160}
      anchor={
        <Button
          variant="borderless"
          size="small"
          title={name}
          aria-label={`${name}: ${label ?? ''}`}
        >
          {label}
          {badge(selected?.sublabel)}
        </Button>
      }
      config={{
        sections: [
          levels.map((level) => ({
            key: level.key,
            title: level.label,
            rightAccessory: badge(level.sublabel),
            selected: !isAutomatic && level.key === selected?.key,
            onClick: () => choose(level.key, level.label),
          })),
          [
            {
              key: 'auto',
              title: intl.formatMessage({ id: 'qzDU0n', defaultMessage: 'Auto' }),
              selected: isAutomatic,
              onClick: () => choose('auto', 'auto'),
            },
          ],
        ],
      }}
    />
  );
}

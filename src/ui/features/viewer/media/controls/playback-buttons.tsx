/*
 * Puts playing, skipping, stepping by single pictures and repeating behind toolbar icons that act
 * on one player. Whether it is paused or near an edge is read from the player at its events, so
 * changes made elsewhere show as well, while repeat keeps its own state and passes it on. Skips go
 * through a controller that is kept until the player or the direction changes.
 */
import { ArrowLeftToLine, ArrowRightToLine, Repeat, RotateCcw, RotateCw } from 'lucide-react';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { useIntl } from 'react-intl';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { Pause, Play } from '#ui/design/icons/glyphs.ts';
import { ToolbarIcon } from '../../controls/toolbar-icon.tsx';
import { ViewerUserAction } from '../../logging/user-actions.ts';
import { type Player, togglePlaying } from '../player/player.ts';
import { usePlayerValue } from '../player/player-events.ts';
import {
  isNearPlaybackEdge,
  SkipController,
  type SkipDirection,
} from '../player/skip-controller.ts';
import type { ControlProps } from './video-control-toolbar.tsx';

const Back = createGlyph(RotateCcw);
const On = createGlyph(RotateCw);
const RepeatGlyph = createGlyph(Repeat);
const FrameBack = createGlyph(ArrowLeftToLine);
const FrameOn = createGlyph(ArrowRightToLine);

const playEvents = ['play', 'pause', 'ended'];
/**
 * The edge depends on both the position and the length, so a change of either has to be noticed.
 */
const edgeEvents = ['timeupdate', 'seeked', 'play', 'pause', 'durationchange'];

interface PlayButtonProps {
  player: Player;
  /** What its bubble says in place of its name. */
  describe?: (isPaused: boolean) => ReactNode;
}

export function PlayButton({ player, describe }: PlayButtonProps) {
  const intl = useIntl();
  const isPaused = usePlayerValue(player, playEvents, () => player.paused());
  const label = isPaused
    ? intl.formatMessage({ id: 'iooQK2', defaultMessage: 'Play' })
    : intl.formatMessage({ id: 'NJcnxO', defaultMessage: 'Pause' });
  return (
    <ToolbarIcon
      size="small"
      label={label}
      hint={describe?.(isPaused)}
      icon={isPaused ? Play : Pause}
      onClick={() => togglePlaying(player)}
    />
  );
}

interface SkipButtonProps {
  player: Player;
  direction: SkipDirection;
  onSkip: (direction: SkipDirection, seconds: number) => void;
}

/** Ten seconds for each press. */
export function SkipButton({ player, direction, onSkip }: SkipButtonProps) {
  const intl = useIntl();
  // Callers may pass a new function on each render. Read through the ref, it doesn't force the
  // effect below to dispose of the controller and build another.
  const latest = useRef(onSkip);
  useEffect(() => {
    latest.current = onSkip;
  });
  const controller = useRef<SkipController>(undefined);
  // A controller is bound to one player and one direction. When either changes, or the button goes
  // away, the old one is disposed of before a new one takes its place.
  useEffect(() => {
    // The controller decides how many seconds to report; the direction is added here, so one
    // handler can serve both buttons.
    const created = new SkipController(player, direction, (seconds) =>
      latest.current(direction, seconds),
    );
    controller.current = created;
    return () => created.dispose();
  }, [player, direction]);
  const label =
    direction === 'forward'
      ? intl.formatMessage({ id: 'skip_forward', defaultMessage: 'Forward 10 seconds' })
      : intl.formatMessage({ id: 'skip_back', defaultMessage: 'Back 10 seconds' });
  return (
    <ToolbarIcon
      size="small"
      label={label}
      icon={direction === 'forward' ? On : Back}
      onClick={() => controller.current?.skipPlayer()}
    />
  );
}

interface FrameStepButtonProps {
  player: Player;
  direction: SkipDirection;
  /** Pictures a second. */
  frameRate: number;
}

export function FrameStepButton({ player, direction, frameRate }: FrameStepButtonProps) {
  const intl = useIntl();
  // Asked for this button's own direction, so at the start of a film the step back is disabled
  // while the step on still works.
  const isAtEdge = usePlayerValue(player, edgeEvents, () => isNearPlaybackEdge(player, direction));
  const sign = direction === 'forward' ? 1 : -1;
  const label =
    direction === 'forward'
      ? intl.formatMessage({ id: 'next_frame', defaultMessage: 'Next frame' })
      : intl.formatMessage({ id: 'previous_frame', defaultMessage: 'Previous frame' });
  return (
    <ToolbarIcon
      size="small"
      label={label}
      icon={direction === 'forward' ? FrameOn : FrameBack}
      disabled={isAtEdge}
      onClick={() => {
        // Paused first, as a running film would at once leave the picture that was stepped to.
        player.pause();
        // One picture lasts 1 / frameRate seconds. At 25 a second that is 0.04, so from 10 the
        // time becomes 10.04 or 9.96.
        const time = (player.currentTime() ?? 0) + sign / frameRate;
        // Keeps the time within the recording: a step back from 0.02 at 25 pictures a second would
        // give -0.02 and lands on 0.
        player.currentTime(Math.min(player.duration() ?? 0, Math.max(0, time)));
      }}
    />
  );
}

export function RepeatButton({ player, logToolbarAction }: ControlProps) {
  const intl = useIntl();
  const [isOn, setIsOn] = useState(false);
  return (
    <ToolbarIcon
      size="small"
      label={
        isOn
          ? intl.formatMessage({ id: 'K7ikTv', defaultMessage: 'Stop repeating' })
          : intl.formatMessage({ id: 'tjISbi', defaultMessage: 'Repeat' })
      }
      icon={RepeatGlyph}
      isOn={isOn}
      onClick={() => {
        // `isOn` doesn't change until the next render, so both lines work out the same new value
        // and the icon agrees with the player.
        setIsOn(!isOn);
        player.loop(!isOn);
        logToolbarAction(ViewerUserAction.Repeat);
      }}
    />
  );
}

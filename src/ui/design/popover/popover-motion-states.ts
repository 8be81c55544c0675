/*
 * Makes the motion of a popover for the side of the anchor on which it stands. The states are
 * built once for each side and kept in a map that belongs to the returned function, so a caller
 * has to keep that function between renders, as `PopoverBox` does with `useMemo`.
 */
import type { MotionStates } from '../motion/use-motion.ts';
import { sideOf } from '../overlay/place-arrow.ts';
import type { Placement } from '../overlay/use-floating-box.ts';
import { motionTokens } from '../tokens/motion-tokens.ts';
import type { PopoverMotion } from './popover-motion.ts';

/**
 * Points from the popover back to its anchor: one that stands below starts higher, hence -1.
 */
const directions = { top: [0, 1], bottom: [0, -1], left: [1, 0], right: [-1, 0] } as const;

const noMotion: MotionStates<'open' | 'close'> = {};

/** The same object for the same popover and side, as another one would start the motion again. */
export function createPopoverMotion(
  motion: PopoverMotion | undefined,
): (placement: Placement) => MotionStates<'open' | 'close'> {
  if (!motion) return () => noMotion;
  const { distance, openDuration, closeDuration } = motion;
  const bySide = new Map<string, MotionStates<'open' | 'close'>>();
  return (placement) => {
    const side = sideOf(placement);
    const known = bySide.get(side);
    if (known) return known;
    const [x, y] = directions[side];
    // With a distance of 6 and the side `bottom` this is `translate(0px, -6px)`.
    const atAnchor = `translate(${x * distance}px, ${y * distance}px)`;
    const states: MotionStates<'open' | 'close'> = {
      open: {
        keyFrames: { transform: [atAnchor, 'translate(0, 0)'], opacity: [0, 1] },
        options: { duration: openDuration, ease: motionTokens.Easing.Enter },
      },
      close: {
        keyFrames: { opacity: 0 },
        options: { duration: closeDuration, ease: motionTokens.Easing.Exit },
      },
    };
    bySide.set(side, states);
    return states;
  };
}

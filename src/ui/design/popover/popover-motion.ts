import { motionTokens } from '../tokens/motion-tokens.ts';

export interface PopoverMotion {
  /** Pixels that the popover comes out of its anchor. */
  distance: number;
  /** Milliseconds. */
  openDuration: number;
  closeDuration: number;
}

const { Duration } = motionTokens;

/** How popovers move unless there is a reason for something else. */
export const popoverMotion: PopoverMotion = {
  distance: 6,
  openDuration: Duration.XFast,
  closeDuration: Duration.XXFast,
};

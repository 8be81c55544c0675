/*
 * Styles for a native range input whose track and thumb are drawn through the WebKit
 * pseudo-elements. Those cannot be given inline styles, but they inherit CSS variables from the
 * input, so whatever moves with the value comes in that way.
 */
import { createVar, style } from '@vanilla-extract/css';
import { designTokens } from '../tokens/design-tokens.ts';
import { thumbSize } from './slider-position.ts';

const { Color, Radius, Utilities } = designTokens;

/**
 * The relative position makes this box the one from which the tracker is placed. Its height of 20
 * returns in the `top` of the tracker: (20 - 12) / 2 = 4 centres it.
 */
export const slider = style({ position: 'relative', width: '100%', height: 20 });

/** Pixels from the start of the track. */
export const thumbPosition = createVar();

/** Stands where the thumb is, which no element of the platform tells. */
export const thumbTracker = style({
  position: 'absolute',
  insetInlineStart: thumbPosition,
  top: (20 - thumbSize) / 2,
  width: 1,
  height: thumbSize,
  pointerEvents: 'none',
});

/**
 * The component passes no background while the slider is disabled; the `:disabled` rule then
 * paints the track.
 */
export const trackBackground = createVar();
export const trackRounding = createVar();

/**
 * WebKit lines the thumb up with the top of the track. Moving it up by (12 - 4) / 2 = 4 pixels
 * brings the two centres together, so the 4 has to equal the track height below.
 */
const thumb = {
  appearance: 'none',
  width: thumbSize,
  height: thumbSize,
  marginTop: -(thumbSize - 4) / 2,
  border: 0,
  borderRadius: Radius.Circular,
  backgroundColor: Color['Secondary Base'],
  boxShadow: `0 0 0 2px ${Color['Background Base']}`,
} as const;

export const input = style({
  appearance: 'none',
  display: 'block',
  width: '100%',
  height: '100%',
  margin: 0,
  background: 'none',
  outline: 'none',
  cursor: 'pointer',
  '::-webkit-slider-runnable-track': {
    height: 4,
    borderRadius: trackRounding,
    background: trackBackground,
  },
  '::-webkit-slider-thumb': thumb,
  selectors: {
    '&:focus-visible::-webkit-slider-thumb': {
      boxShadow: `0 0 0 2px ${Color['Background Base']}, 0 0 0 calc(2px + ${Utilities['Focus Ring'].Thickness}) ${Color['Utility Focus Ring']}`,
    },
    '&:disabled': { cursor: 'default' },
    '&:disabled::-webkit-slider-runnable-track': { background: Color['Disabled Base'] },
    '&:disabled::-webkit-slider-thumb': { backgroundColor: Color['Disabled On Surface'] },
  },
});

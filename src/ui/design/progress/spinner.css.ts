/*
 * Draws a ring with two dots opposite each other and turns them together about their centre. The
 * variant of `spinner` sets one CSS variable, and the parts inside inherit it and derive their own
 * measures from it, so a new size needs only its number of pixels there.
 */
import { createVar, keyframes, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color } = designTokens;

/** The width of the whole mark. */
const size = createVar();

const turn = keyframes({ to: { rotate: '1turn' } });

/**
 * `hasOpaqueTrack` is empty but needed: `track` uses its class name in a selector.
 */
export const spinner = recipe({
  base: { display: 'inline-flex', flexShrink: 0, width: size, height: size },
  variants: {
    size: {
      xsmall: { vars: { [size]: '16px' } },
      small: { vars: { [size]: '20px' } },
      medium: { vars: { [size]: '32px' } },
      large: { vars: { [size]: '48px' } },
      xlarge: { vars: { [size]: '64px' } },
    },
    hasOpaqueTrack: { true: {}, false: {} },
  },
});

export const content = recipe({
  base: {
    position: 'relative',
    flex: 1,
    animation: `${turn} 900ms linear infinite`,
  },
  variants: { size: { xsmall: {}, small: {}, medium: {}, large: {}, xlarge: {} } },
});

/**
 * A tenth of the size, but at least 2 pixels: 16 would give 1.6 and becomes 2, while 48 gives 4.8.
 */
const thickness = `max(2px, calc(${size} / 10))`;

/**
 * The inset puts the ring under the path of the dots. At 48 pixels it reaches from 4 to 8.8 pixels
 * off the edge, and the centre of a dot of 12 pixels lies at 6.
 */
export const track = style({
  position: 'absolute',
  inset: `calc(${size} / 12)`,
  borderRadius: '50%',
  border: `${thickness} solid ${Color['Opacity Surface - State 2']}`,
  selectors: {
    // On a painted surface the tint would not be seen.
    [`.${spinner.classNames.variants.hasOpaqueTrack.true} &`]: {
      borderColor: 'color-mix(in srgb, currentColor 32%, transparent)',
    },
  },
});

/**
 * `monochromatic` has to come after `location`: both set the background with equal weight, and the
 * later rule wins.
 */
export const dot = recipe({
  base: {
    position: 'absolute',
    left: '50%',
    width: `calc(${size} / 4)`,
    height: `calc(${size} / 4)`,
    borderRadius: '50%',
    translate: '-50% 0',
  },
  variants: {
    location: {
      one: { top: 0, backgroundColor: Color['Primary Base'] },
      two: { bottom: 0, backgroundColor: Color['Text Subtle'] },
    },
    monochromatic: { true: { backgroundColor: 'currentColor' }, false: {} },
  },
});

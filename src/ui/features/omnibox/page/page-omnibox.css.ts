import { keyframes, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { lineBoxHeight } from '../field/omnibox-field.css.ts';

const { Color, Radius, Type, Utilities } = designTokens;

export const box = style({ position: 'relative' });

const ring = (color: string) => `0 0 0 1px ${color}`;

export const bar = recipe({
  base: {
    position: 'relative',
    isolation: 'isolate',
    selectors: {
      '&[data-open="true"]': {
        borderBottomLeftRadius: 0,
        borderBottomRightRadius: 0,
        background: Color['Background Raised'],
        boxShadow: ring(Color['Border Bold']),
      },
    },
  },
  variants: {
    look: {
      raised: {
        borderRadius: Radius.XLarge,
        background: Color['Background Raised'],
        boxShadow: `${ring(Color['Border Base'])}, ${Utilities.Boxshadow.Raised}`,
        ':focus-within': {
          boxShadow: `${ring(Color['Border Bold'])}, ${Utilities.Boxshadow.Raised}`,
        },
      },
      quiet: {
        borderRadius: Radius.Large,
        background: Color['Opacity Surface'],
        ':focus-within': { boxShadow: ring(Color['Border Bold']) },
      },
    },
  },
});

export const line = recipe({
  base: { display: 'flex', alignItems: 'center', gap: 8, boxSizing: 'border-box' },
  variants: {
    look: {
      raised: { height: lineBoxHeight, padding: '0 10px 0 18px' },
      quiet: { height: 40, padding: '0 6px 0 12px' },
    },
    isMultiLine: { true: { height: 'auto' }, false: {} },
  },
});

export const field = recipe({
  variants: {
    look: {
      raised: {
        fontSize: Type.Size['Text Large'],
        lineHeight: Type.Lineheight['Text Large'],
      },
      quiet: {
        fontSize: Type.Size['Text Medium'],
        lineHeight: Type.Lineheight['Text Medium'],
      },
    },
  },
});

export const controls = style({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  gap: 4,
  padding: '0 10px 8px',
});

export const spring = style({ flex: 1 });

const hidden = style({ opacity: 0 });
const appears = style({ animation: `${keyframes({ from: { opacity: 0 } })} 150ms ease-out` });
const slidesIn = style({
  animation: `${keyframes({ from: { opacity: 0, translate: '0 -6px' } })} 150ms ease-out`,
});

/** The parts of the bar at each stage of its appearance. */
export const entering = {
  outline: { content: hidden, controls: hidden },
  content: { content: appears, controls: hidden },
  controls: { content: '', controls: slidesIn },
  complete: { content: '', controls: '' },
};

/** One surface with the bar above it. */
export const dropdown = recipe({
  base: {
    position: 'absolute',
    zIndex: 2,
    top: '100%',
    right: 0,
    left: 0,
    display: 'flex',
    flexDirection: 'column',
    overflow: 'hidden',
    borderRadius: `0 0 ${Radius.XLarge} ${Radius.XLarge}`,
    background: Color['Background Raised'],
    boxShadow: `0 0 0 1px ${Color['Border Bold']}, ${Utilities.Boxshadow.Floating}`,
    // The line between the two belongs to the bar.
    clipPath: 'inset(0 -40px -60px -40px)',
  },
  variants: {
    // What is left of the window below the bar.
    look: {
      // There is a greeting above it.
      raised: { maxHeight: 'min(560px, calc(100vh - 220px))' },
      quiet: { maxHeight: 'min(560px, calc(100vh - 120px))' },
    },
  },
});

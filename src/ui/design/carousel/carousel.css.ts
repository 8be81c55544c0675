/*
 * Styles for the frame of the carousel, its slides and their columns. The slides lie on top of
 * each other in a clipped container, and the columns inside them are what moves. Here stands only
 * how `transform` changes; its value and the duration come from inline styles on the column.
 */
import { createVar, fallbackVar, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { tabularFigures } from '../tokens/fonts.ts';

const { Color, Motion, Radius, Spacing, Type, Utilities } = designTokens;

/** The slide's own colour for the column that stands out. */
export const prominentColor = createVar();

export const carousel = recipe({
  base: {
    position: 'relative',
    display: 'flex',
    overflow: 'hidden',
    boxShadow: Utilities.Boxshadow.Floating,
  },
  variants: {
    borderRadius: {
      XLarge: { borderRadius: Radius.XLarge },
      None: { borderRadius: Radius.None },
    },
  },
});

/**
 * Absolutely positioned slides give this no height. It gets one as a stretched flex item of the
 * carousel, whose height is set inline.
 */
export const container = style({ position: 'relative', width: '100%', overflow: 'hidden' });

/** An active slide lies above the one that it takes the place of. */
export const slide = recipe({
  base: { position: 'absolute', inset: 0, display: 'flex', visibility: 'hidden' },
  variants: {
    isTransitioning: { true: { visibility: 'visible', zIndex: 2 }, false: {} },
    isActive: { true: { visibility: 'visible', zIndex: 3 }, false: {} },
  },
});

/**
 * The second column starts 50 ms after the first, so it arrives last, and the carousel takes its
 * arrival as the end of the change. The delay counts even with a duration of `0ms`: that column
 * still has a transition then, while the first has none.
 */
export const column = recipe({
  base: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'flex-start',
    justifyContent: 'center',
    width: '50%',
    padding: `0 ${Spacing['24']}`,
    transitionProperty: 'transform',
    transitionTimingFunction: Motion.Easing['Balanced Emphasized'],
  },
  variants: {
    isProminent: {
      true: {
        backgroundColor: fallbackVar(prominentColor, Color['Secondary Base']),
        color: Color['Secondary On Base'],
      },
      false: { backgroundColor: Color['Background Raised'], color: Color['Text Base'] },
    },
    isSecond: { true: { transitionDelay: '50ms' }, false: {} },
  },
});

/**
 * `withFallback` is called while the module loads, above its definition. That works for a function
 * declaration, but not for a `const`.
 */
export const pager = recipe({
  base: {
    marginTop: Spacing['24'],
    ...tabularFigures,
    fontSize: Type.Size['Text XSmall'],
    lineHeight: Type.Lineheight['Text XSmall'],
  },
  variants: {
    isOnPrimaryColor: {
      true: { color: withFallback(Color['Background Base'], 'white') },
      false: {},
    },
  },
});

export const content = style({
  display: 'flex',
  flexGrow: 1,
  flexDirection: 'column',
  justifyContent: 'center',
});

export const title = style({ margin: `0 0 ${Spacing['16']}` });
export const actions = style({ display: 'flex', marginBottom: Spacing['24'] });
export const button = style({ marginRight: Spacing['8'] });

/** `var(--name)` with what counts where no theme defines it. */
function withFallback(reference: string, fallback: string) {
  // `var(--a)` and `white` give `var(--a, white)`. Only a closing bracket at the very end is
  // replaced; a reference without one comes back unchanged.
  return reference.replace(/\)$/, `, ${fallback})`);
}

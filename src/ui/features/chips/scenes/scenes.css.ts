/*
 * Styles the small pictures and the coloured ground they lie on. A private `paper` style is the
 * base of the cards, the document, the stacks and the application tiles, each of which adds its
 * own size. The fixed heights keep the layout still while text is being written into it.
 */
import { keyframes, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type, Utilities } = designTokens;

/**
 * The last stop lies at 130%, past the edge, so the colour has gone only about 77% of the way to
 * the background where the box ends.
 */
const ground = (color: string) => ({
  background: `linear-gradient(160deg, ${color}, ${Color['Background Base']} 130%)`,
});

/**
 * The fade in `::after` is positioned, so it lies over pictures that aren't, and covers the lowest
 * 32 of the 128 pixels.
 */
export const stage = recipe({
  base: {
    position: 'relative',
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'center',
    boxSizing: 'border-box',
    height: 128,
    padding: '0 24px',
    overflow: 'hidden',
    color: Color['Text Base'],
    fontFamily: Type.Family.Text,
    fontSize: 10,
    lineHeight: '15px',
    // What is below goes on.
    '::after': {
      position: 'absolute',
      inset: 'auto 0 0',
      height: 32,
      background: `linear-gradient(transparent, ${Color['Background Base']})`,
      opacity: 0.6,
      content: '""',
    },
  },
  variants: {
    color: {
      blue: ground(Color['Highlight Blue - Bold']),
      lime: ground(Color['Highlight Green - Bold']),
      yellow: ground(Color['Highlight Yellow - Bold']),
      red: ground(Color['Highlight Red - Bold']),
      purple: ground(Color['Highlight Purple - Bold']),
    },
  },
});

/**
 * Has to stand above the styles that build on it: with equal specificity the later rule wins, as
 * when `app` sets a width of 36 over the 100% here.
 */
const paper = style({
  boxSizing: 'border-box',
  width: '100%',
  borderRadius: Radius.Large,
  background: Color['Background Base'],
  boxShadow: Utilities.Boxshadow.Raised,
});

export const card = style([paper, { padding: 10 }]);

export const input = style({
  display: 'flex',
  gap: 6,
  // For two lines, so that nothing moves while it is typed.
  minHeight: 32,
  color: Color['Text Subtle'],
  selectors: { '&[data-active="true"]': { color: Color['Text Base'] } },
});

export const toolbar = style({ display: 'flex', justifyContent: 'flex-end' });

export const send = style({
  display: 'flex',
  padding: 4,
  borderRadius: 9,
  background: Color['Primary CTA Base'],
  color: Color['Primary CTA On Base'],
});

/**
 * With `steps(1)` nothing fades: the cursor shows for the first half of each second and is gone
 * for the second half.
 */
const blink = keyframes({ '50%': { opacity: 0 } });

export const cursor = style({
  display: 'inline-block',
  width: 1,
  height: 11,
  marginLeft: 1,
  background: Color['Primary Base'],
  verticalAlign: -2,
  animation: `${blink} 1s steps(1) infinite`,
});

/**
 * Sits at the lower edge of the stage, 112 of its 128 pixels high, with square lower corners, as
 * if the page went on below.
 */
export const document = style([
  paper,
  { alignSelf: 'flex-end', height: 112, padding: '8px 14px', borderRadius: '8px 8px 0 0' },
]);

export const tools = style({ display: 'flex', gap: 12, color: Color['Text Subtle'] });

export const toolGroup = style({ display: 'flex', gap: 6 });

/**
 * The height is held while the title is still empty, so the lines below don't jump when its first
 * letter comes.
 */
export const documentTitle = style({ height: 18, marginTop: 6, fontSize: 13, fontWeight: 600 });

export const documentHeading = style({ height: 18, fontSize: 11, fontWeight: 600 });

export const stacks = style({ display: 'flex', gap: 10 });

/**
 * The tilt goes by place among siblings, so the stacks must be the first three children of their
 * parent.
 */
export const stack = style([
  paper,
  {
    display: 'flex',
    flexDirection: 'column',
    gap: 6,
    width: 84,
    height: 96,
    padding: 10,
    selectors: {
      '&:nth-child(1)': { rotate: '-5deg' },
      '&:nth-child(2)': { translate: '0 -8px' },
      '&:nth-child(3)': { rotate: '5deg' },
    },
  },
]);

export const textLine = style({
  height: 5,
  borderRadius: 3,
  background: Color['Opacity Surface - State 1'],
});

export const apps = style({ display: 'flex', alignItems: 'center', gap: 10 });

export const app = style([
  paper,
  { display: 'flex', alignItems: 'center', justifyContent: 'center', width: 36, height: 36 },
]);

/** The one that finds what is in all the others. */
export const ownApp = style([app, { width: 56, height: 56, borderRadius: Radius.XLarge }]);

/**
 * The same size as the document that `movingShapes` describes, so one of its units is one pixel.
 */
export const animation = style({ width: 240, height: 120 });

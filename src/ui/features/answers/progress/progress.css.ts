/*
 * Styles a column with a line of progress, a button that looks like that line, and the indented
 * list of steps. The button adds to the line's class, so both keep the same height and type.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color, Radius, Type } = designTokens;

export const progress = style({ display: 'flex', flexDirection: 'column', gap: 6, minWidth: 0 });

export const line = style({
  display: 'flex',
  alignItems: 'center',
  gap: 6,
  minHeight: 20,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

/**
 * The column would stretch the button over its whole width, and empty room beside the text would
 * react to clicks.
 */
export const toggle = style([
  line,
  {
    alignSelf: 'flex-start',
    borderRadius: Radius.XSmall,
    cursor: 'pointer',
    selectors: {
      '&:hover': { color: Color['Text Base'] },
      '&:focus-visible': focusRing,
    },
  },
]);

/**
 * Turns with the aria-expanded of the toggle around it, so needs no state of its own. The selector
 * contains the toggle's class, which must therefore be defined first.
 */
export const chevron = style({
  transition: 'transform 120ms',
  selectors: { [`${toggle}[aria-expanded="true"] &`]: { transform: 'rotate(90deg)' } },
  '@media': { '(prefers-reduced-motion: reduce)': { transition: 'none' } },
});

export const steps = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 4,
  margin: 0,
  padding: '0 0 0 12px',
  borderInlineStart: `2px solid ${Color['Border Subtle']}`,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  listStyle: 'none',
});

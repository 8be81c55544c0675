/*
 * Styles the month row and the seven day buttons below it. The look of a day follows its
 * attributes rather than extra classes: `aria-pressed` for the selected day, `data-weekend` and
 * `disabled`. The component has to keep setting these.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';

const { Color, Radius, Type } = designTokens;

export const month = style({ display: 'flex', alignItems: 'center', height: 24 });

export const monthName = style({
  flex: 1,
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
});

/**
 * The negative side margins let the seven equal columns reach 4 pixels past the container on both
 * sides.
 */
export const week = style({
  display: 'grid',
  gridTemplateColumns: 'repeat(7, 1fr)',
  margin: '8px -4px 12px',
});

/**
 * `position: relative` anchors the dot under the selected day. The dot has no left or right, so
 * `alignItems` centres it, and `currentColor` gives it the colour of the selected text.
 */
export const day = style({
  position: 'relative',
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  gap: 4,
  height: 50,
  boxSizing: 'border-box',
  paddingTop: 6,
  borderRadius: Radius.Medium,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  fontWeight: Type.Weight.Strong,
  lineHeight: '13px',
  selectors: {
    '&:hover:enabled': { background: Color['Opacity Surface'] },
    '&[aria-pressed="true"]': {
      background: Color['Opacity Surface - State 1'],
      color: Color['Text Base'],
    },
    '&[aria-pressed="true"]::after': {
      content: '""',
      position: 'absolute',
      bottom: 5,
      width: 3,
      height: 3,
      borderRadius: Radius.Circular,
      background: 'currentColor',
    },
    '&:disabled': { opacity: 0.5 },
    '&:focus-visible': insetFocusRing,
  },
});

/**
 * The selector looks at the button around the number: weekend numbers are subdued unless their day
 * is selected.
 */
export const dayNumber = style({
  ...tabularFigures,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  lineHeight: '16px',
  selectors: {
    '[data-weekend]:not([aria-pressed="true"]) > &': { color: Color['Text Subtle'] },
  },
});

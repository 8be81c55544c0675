/*
 * Styles the native radio input and the rows, legend and texts that `RadioGroup` puts around it.
 * The input's own look is removed and its states are drawn with border and background alone, so no
 * extra element is needed for the dot.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { focusRing } from '../tokens/focus-ring.ts';

const { Color, Radius, Spacing, Type } = designTokens;

/**
 * The dot is what a thick border leaves free: 16 pixels less 5 on either side make 6. `border-box`
 * keeps the outer size the same when the border grows from 1.5 to 5. `:disabled` stands after
 * `:checked` to win with equal weight, and changes colours but not the width, so a disabled choice
 * keeps its dot.
 */
export const radio = style({
  appearance: 'none',
  flexShrink: 0,
  boxSizing: 'border-box',
  width: 16,
  height: 16,
  margin: 0,
  border: `1.5px solid ${Color['Border Bold']}`,
  borderRadius: Radius.Circular,
  backgroundColor: Color['Background Raised'],
  cursor: 'pointer',
  ':focus-visible': focusRing,
  selectors: {
    '&:checked': { border: `5px solid ${Color['Primary CTA Base']}`, backgroundColor: '#fff' },
    '&:hover:not(:checked, :disabled)': { borderColor: Color['Text Subtle'] },
    '&:disabled': {
      borderColor: Color['Border Base'],
      backgroundColor: Color['Disabled Surface'],
      cursor: 'default',
    },
    '&:disabled:checked': { borderColor: Color['Disabled On Surface'] },
  },
});

export const legend = style({
  marginBottom: Spacing['4'],
  color: Color['Text Base'],
  fontFamily: Type.Family.Text,
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Text Small'],
});

/**
 * The button stays at the top when a label wraps or has a subtext.
 */
export const option = recipe({
  base: {
    display: 'flex',
    alignItems: 'flex-start',
    gap: Spacing['8'],
    paddingBlock: Spacing['6'],
    color: Color['Text Base'],
    fontFamily: Type.Family.Text,
    fontSize: Type.Size['Text Small'],
    lineHeight: Type.Lineheight['Text Small'],
    cursor: 'pointer',
  },
  variants: {
    isDisabled: { true: { color: Color['Disabled On Surface'], cursor: 'default' }, false: {} },
  },
});

/** In the middle of the first line. */
export const control = style({ marginTop: Spacing['2'] });

/**
 * Without `minWidth: 0` a long word would keep this flex item from shrinking with the row.
 */
export const texts = style({ flex: 1, minWidth: 0, overflowWrap: 'anywhere' });

export const subtext = style({ display: 'block', color: Color['Text Subtle'] });

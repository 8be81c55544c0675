/*
 * Styles the field in which a chat is renamed so that it fills the width of its row.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color, Radius, Type } = designTokens;

/**
 * The doubled `&&` repeats the class in the selector, which outweighs rules with a single class
 * wherever they stand in the stylesheet.
 */
export const input = style({
  selectors: {
    '&&': {
      boxSizing: 'border-box',
      width: '100%',
      minWidth: 0,
      height: 30,
      padding: '0 9px',
      border: 0,
      borderRadius: Radius.Small,
      background: Color['Background Raised'],
      color: Color['Text Base'],
      font: 'inherit',
      fontSize: Type.Size['Text Small'],
    },
    '&&:focus': insetFocusRing,
  },
});

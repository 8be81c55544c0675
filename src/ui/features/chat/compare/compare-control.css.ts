/*
 * Styles the compare button and the two-line labels of its side menus.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { selectionTint } from '#ui/design/tokens/tints.ts';

const { Color, Type } = designTokens;

/**
 * The doubled class raises the specificity, so that these colours win over the button's own
 * single-class ones.
 */
export const trigger = style({
  selectors: {
    '&&[data-is-on="true"]': { background: selectionTint, color: Color['Selection Base'] },
  },
});

export const side = style({ display: 'flex', flexDirection: 'column', minWidth: 0 });

export const choice = style({
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

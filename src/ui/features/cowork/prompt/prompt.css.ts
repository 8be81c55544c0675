import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { cutText } from '#ui/design/tokens/row-texts.ts';

const { Color, Type } = designTokens;

/** Beside the text of a prompt: reads as text until the pointer is on it. */
export const pick = style({
  selectors: {
    '&&': { minWidth: 0, maxWidth: 220, paddingInline: 8, fontWeight: Type.Weight.Base },
  },
});

export const menu = style({ display: 'inline-flex', minWidth: 0 });

export const name = style(cutText);

/** What can't be changed any more. */
export const fixed = style({
  display: 'inline-flex',
  alignItems: 'center',
  gap: 6,
  minWidth: 0,
  height: 32,
  padding: '0 8px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
});

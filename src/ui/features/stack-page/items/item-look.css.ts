import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

/** The part of a row that gives way. */
export const cut = style({
  minWidth: 0,
  overflow: 'hidden',
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
});

/** Where an item comes from, and who has added it. */
export const facts = style({
  display: 'flex',
  alignItems: 'center',
  gap: 5,
  minWidth: 0,
  height: 18,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Action Small'],
  lineHeight: Type.Lineheight['Label Small'],
  whiteSpace: 'nowrap',
});

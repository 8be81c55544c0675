/*
 * Styles the picker's body, its scrolling list and the rows in it. A row lights up under the
 * pointer or when its parent has the focus.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { cutText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius, Type } = designTokens;

export const body = style({ paddingTop: 8 });

/** Rows reach beyond the text, so that hovering moves nothing. */
export const list = style({ height: 308, margin: '12px -8px 0' });

/**
 * While the search field has the focus, the row marked `data-is-first` is lit too, since Enter
 * would choose it.
 */
export const row = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  height: 44,
  padding: '0 8px',
  borderRadius: Radius.Medium,
  cursor: 'pointer',
  selectors: {
    '&:hover, :focus > &': { background: Color['Opacity Surface'] },
    [`${body}:has(input:focus) &[data-is-first]`]: { background: Color['Opacity Surface'] },
  },
});

export const name = style({
  flex: 1,
  ...cutText,
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Strong,
});

export const access = style({ color: Color['Text Subtle'] });

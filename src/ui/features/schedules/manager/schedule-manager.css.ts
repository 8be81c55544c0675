/*
 * Styles the list, its rows and the form from the design tokens. Rows reach 12px past the content
 * on both sides and pad by the same amount, so the hover surface is wider while the text stays in
 * line. The tools and the add button build on the row style, so it has to be defined before them.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { cutText, detailText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius, Type } = designTokens;

export const form = style({ display: 'grid', gap: 20 });

export const failure = style({
  margin: '8px 0 0',
  color: Color['Alert Base'],
  fontFamily: Type.Family.Text,
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

/** The button that deletes stands apart, its text where the fields begin. */
export const deleteButton = style({ marginInline: '-12px auto' });

export const status = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  minHeight: 56,
  margin: 0,
  fontFamily: Type.Family.Text,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
});

export const row = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  minHeight: 56,
  margin: '0 -12px',
  padding: '0 12px',
  borderRadius: Radius.Large,
  fontFamily: Type.Family.Text,
  selectors: { '&:hover': { backgroundColor: Color['Opacity Surface'] } },
});

export const sign = style({ flex: 'none', color: Color['Text Subtle'] });

/**
 * Without the zero minimum width, a long text would keep this flex item wide and push the buttons
 * out instead of being cut.
 */
export const texts = style({ flex: 1, minWidth: 0, display: 'grid', textAlign: 'start' });

export const name = style({
  ...cutText,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: '20px',
  selectors: { '[data-paused] &': { color: Color['Text Subtle'] } },
});

export const detail = style({ ...detailText, ...cutText });

/** The buttons are there for who needs them, and keep their places. */
export const tools = style({
  display: 'flex',
  opacity: 0,
  selectors: { [`${row}:hover &, ${row}:focus-within &`]: { opacity: 1 } },
  '@media': { '(hover: none)': { opacity: 1 } },
});

/**
 * The 24px make up for the row's two side margins of -12px: in 500px of content the button is
 * 524px wide.
 */
export const add = style([row, { minHeight: 44, width: 'calc(100% + 24px)' }]);

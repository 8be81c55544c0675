/*
 * Lays out the suggestion popover as a column of title, text and buttons, at most 420 pixels wide.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const suggestion = style({ display: 'grid', gap: 12, width: 420, maxWidth: '100%' });

export const title = style({
  margin: 0,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
});

/**
 * The minimum height keeps the buttons from jumping when a one-line text replaces the small
 * spinner.
 */
export const text = style({
  minHeight: 40,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Text Medium'],
  textWrap: 'pretty',
});

export const actions = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'end',
  gap: 12,
});

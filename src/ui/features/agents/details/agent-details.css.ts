/*
 * Lays out a band of fixed height with a large icon, and the creator and summary texts, which
 * share one base style.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const band = style({
  display: 'flex',
  flexShrink: 0,
  alignItems: 'center',
  height: 88,
  padding: '0 24px',
  fontSize: 44,
  lineHeight: 1,
});

const text = {
  color: Color['Text Base'],
  fontFamily: Type.Family.Text,
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
};

/**
 * The colour has to follow the spread, or the base colour would win over the subtle one.
 */
export const creator = style({
  ...text,
  display: 'flex',
  alignItems: 'center',
  gap: 6,
  margin: '0 0 16px',
  color: Color['Text Subtle'],
});

export const summary = style({ ...text, margin: '0 0 16px', overflowWrap: 'anywhere' });

/*
 * Lays out the introduction to stacks as a column of text beside a drawing of fixed width.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type } = designTokens;

export const body = style({ display: 'flex', gap: 24, padding: '32px 24px 24px' });

export const text = style({ display: 'grid', alignContent: 'start', gap: 16, flex: 1 });

export const feature = style({
  display: 'flex',
  gap: 12,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

/**
 * Keeps its size when the text beside it wraps.
 */
export const featureIcon = style({ flexShrink: 0, marginTop: 1 });
export const featureTitle = style({ display: 'block', color: Color['Text Base'] });

export const buttons = style({ marginTop: 8 });

/**
 * Neither grows nor shrinks from 300px. In windows narrower than 800px it is gone, and the text,
 * with its flex of 1, takes the whole width.
 */
export const drawing = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  flex: '0 0 300px',
  minHeight: 300,
  borderRadius: Radius.XLarge,
  background: Color['Background Subtle'],
  '@media': { '(width < 800px)': { display: 'none' } },
});

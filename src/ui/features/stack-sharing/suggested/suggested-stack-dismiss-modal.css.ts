/*
 * Lays out the dialog for dismissing a suggested stack: the reasons in a grid, a label, and a row
 * for own words.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

export const reasons = style({ display: 'grid', gap: 8 });
export const label = style({
  margin: '16px 0 8px',
  fontSize: designTokens.Type.Size['Text Small'],
  fontWeight: designTokens.Type.Weight.Strong,
});
export const ownWords = style({
  display: 'flex',
  alignItems: 'flex-end',
  gap: 8,
  paddingBottom: 16,
});

/*
 * Lets the row of tones wrap onto further lines and keeps the sign in it subtle and centred.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

export const tones = style({ display: 'flex', flexWrap: 'wrap', gap: 8 });

export const sign = style({
  display: 'flex',
  alignItems: 'center',
  color: designTokens.Color['Text Subtle'],
});

/*
 * Styles a label with a quieter hint beside it, both inline so that they stay in the row's text.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

export const withHint = style({
  display: 'inline-flex',
  alignItems: 'center',
  gap: 6,
  color: 'inherit',
});

export const hint = style({ display: 'inline-flex', color: designTokens.Color['Text Subtle'] });

import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

export const panel = style({
  marginTop: 24,
  color: designTokens.Color['Text Subtle'],
  fontSize: designTokens.Type.Size['Text Small'],
  selectors: { '&[open]': { display: 'grid', gap: 8 } },
});

export const line = style({ display: 'flex', gap: 8 });

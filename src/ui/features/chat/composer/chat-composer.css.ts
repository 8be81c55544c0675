import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

export const quiet = style({ color: designTokens.Color['Text Subtle'] });

export const notices = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 8,
  marginBottom: 8,
  selectors: { '&:empty': { display: 'none' } },
});

/** In a column beside something there is room for the sign alone. */
export const label = style({ selectors: { '[data-is-column="true"] &': { display: 'none' } } });

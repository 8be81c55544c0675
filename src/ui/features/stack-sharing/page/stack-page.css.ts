import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

export const creatorFacepile = style({ display: 'inline-flex', alignItems: 'center' });

export const actions = style({ display: 'flex', alignItems: 'center', gap: 8 });

/** Beside a file there is no room for them: sharing shows them, too. */
export const people = style({
  display: 'contents',
  '@container': { '(max-width: 400px)': { display: 'none' } },
});

export const separator = style({
  width: 1,
  height: 20,
  margin: '0 4px',
  background: designTokens.Color['Border Base'],
});

import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius } = designTokens;

/** Shows that it takes the files that are held over it. */
export const bar = style({
  borderRadius: Radius.XLarge,
  selectors: { '&[data-drop="true"]': { outline: `2px solid ${Color['Primary Base']}` } },
});

/** A line of its own, above the controls. */
export const attached = style({
  flexBasis: '100%',
  margin: '-12px 0 4px -4px',
  selectors: { '&:not(:has(button))': { display: 'none' } },
});

export const buttonToCome = style({ width: 32 });

import { globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius } = designTokens;

/** Over the links, below the buttons of the page. */
export const bar = style({ zIndex: 3, insetBlockStart: 64 });

/** Around the links while the one that was found is to stand out. */
export const found = style({});

globalStyle(`${found} [data-item-id][tabindex="0"]`, {
  outline: `2px solid ${Color['Selection Base']}`,
  outlineOffset: -2,
  borderRadius: Radius.Medium,
});

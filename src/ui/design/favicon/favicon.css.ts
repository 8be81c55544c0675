/*
 * Styles the icon's image, which takes no room while it carries the hidden attribute.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '../tokens/design-tokens.ts';

export const favicon = style({
  flexShrink: 0,
  objectFit: 'contain',
  borderRadius: designTokens.Radius.XSmall,
  selectors: { '&[hidden]': { display: 'none' } },
});

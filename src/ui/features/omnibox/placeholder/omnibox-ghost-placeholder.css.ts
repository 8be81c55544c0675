/*
 * Fades the ghost text out; 500ms equals the default fadeDuration of useTypewriterGhostText, which
 * empties the text only after that time.
 */
import { style } from '@vanilla-extract/css';

export const ghost = style({
  overflow: 'hidden',
  textOverflow: 'ellipsis',
  transition: 'opacity 500ms linear',
  selectors: { '&[data-fading="true"]': { opacity: 0 } },
});

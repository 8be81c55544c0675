/*
 * Lays out the hover card as a row: a picture 220 wide and facts 300 wide make 520, which fits
 * within the limit of 560.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

export const card = style({ display: 'flex', maxWidth: 560 });

/** Comes when it is there: an empty frame would tell nothing. */
export const preview = style({
  display: 'flex',
  alignItems: 'center',
  flex: '0 0 220px',
  background: designTokens.Color['Background Subtle'],
  selectors: { '&[hidden]': { display: 'none' } },
});

export const image = style({ width: '100%', maxHeight: 260, objectFit: 'contain' });
export const facts = style({ flex: 1, width: 300, minWidth: 0 });

/**
 * The clamp works only together with the box display, its vertical direction and the hidden
 * overflow; a title longer than four lines is cut there.
 */
export const title = style({
  display: '-webkit-box',
  overflow: 'hidden',
  WebkitBoxOrient: 'vertical',
  WebkitLineClamp: 4,
});

export const value = style({ display: 'inline-flex', alignItems: 'center', gap: 6 });
export const skeleton = style({ display: 'grid', gap: 8, paddingBlock: 4 });

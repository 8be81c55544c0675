/*
 * Lays the toolbar out as one row of fixed height, in which the file's name gives way first when
 * space is short.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { cutText, detailText, nameText } from '#ui/design/tokens/row-texts.ts';

const { Color } = designTokens;

export const toolbar = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  flexShrink: 0,
  boxSizing: 'border-box',
  height: 52,
  padding: '0 12px',
  borderBottom: `1px solid ${Color['Border Subtle']}`,
  background: Color['Background Base'],
});

/**
 * Without minWidth 0 a flex item stays as wide as its text and nothing would be cut.
 */
export const name = style({ ...nameText, ...cutText, minWidth: 0 });
export const kind = style({ ...detailText, flexShrink: 0, whiteSpace: 'nowrap' });
/**
 * Takes the free width and so pushes what follows to the far end.
 */
export const space = style({ flex: 1 });

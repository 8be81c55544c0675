/*
 * Sets the size and place of the search dialog, its top bar and the body below; the height is
 * capped at 524px and shrinks in windows lower than 644px.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const overlay = style({
  paddingTop: 96,
  '@media': { '(max-width: 720px)': { paddingInline: 0 } },
});

/** As high when it loads or finds nothing. */
export const dialog = style({ height: 'min(524px, calc(100vh - 120px))', overflow: 'hidden' });

export const bar = style({
  display: 'flex',
  alignItems: 'center',
  flexShrink: 0,
  gap: 12,
  boxSizing: 'border-box',
  height: 56,
  padding: '0 16px 0 22px',
  borderBottom: `1px solid ${Color['Border Subtle']}`,
});

export const field = style({
  fontSize: Type.Size['Title Medium'],
  lineHeight: Type.Lineheight['Title Medium'],
});

/**
 * Without `minHeight: 0` a long list would refuse to shrink below its content.
 */
export const body = style({ display: 'flex', flex: 1, minHeight: 0 });

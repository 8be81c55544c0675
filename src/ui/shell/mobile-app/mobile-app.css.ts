/*
 * Styles for the dialog that leads to the phone application and for the banner that offers it.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius } = designTokens;

export const card = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  gap: 16,
  paddingBlock: 24,
  textAlign: 'center',
});

export const tiles = style({ display: 'flex', gap: 12 });

/**
 * Border and padding count into the 96 pixels, so the tile with the code is as large as the one
 * with the glyph and keeps 96 - 2 - 16 = 78 for the code.
 */
export const tile = style({
  display: 'grid',
  placeItems: 'center',
  boxSizing: 'border-box',
  width: 96,
  height: 96,
  border: `1px solid ${Color['Border Subtle']}`,
  borderRadius: Radius.Large,
});

/** Cameras want dark on light, with air around it, in both modes. */
export const code = style([tile, { padding: 8, color: '#000000', background: '#ffffff' }]);

/**
 * About as wide as the two tiles with their gap, 96 + 12 + 96 = 204, so a long title wraps beneath
 * them.
 */
export const title = style({ maxWidth: 208 });

export const banner = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  boxSizing: 'border-box',
  height: 72,
  padding: '0 16px 0 8px',
  borderBottom: `1px solid ${Color['Border Subtle']}`,
});

export const sign = style({
  display: 'grid',
  placeItems: 'center',
  flexShrink: 0,
  width: 48,
  height: 48,
  borderRadius: Radius.Large,
  background: Color['Background Subtle'],
});

/**
 * Takes the room between sign and button. Without the minimum of 0 a long word could push the
 * button out.
 */
export const texts = style({ display: 'grid', flex: 1, minWidth: 0 });

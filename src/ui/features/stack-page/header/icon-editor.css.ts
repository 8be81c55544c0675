import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius } = designTokens;

/** It reaches over the cover by half, cut out in the colour of the page. */
export const frame = style({
  position: 'relative',
  display: 'inline-flex',
  margin: '-36px 0 0 -4px',
  padding: 4,
  borderRadius: 20,
  background: Color['Background Base'],
});

export const choices = style({ display: 'grid', gap: 12, maxHeight: 300, overflowY: 'auto' });

export const group = style({ display: 'grid', gridTemplateColumns: 'repeat(8, 36px)' });

export const choice = style({
  display: 'inline-flex',
  alignItems: 'center',
  justifyContent: 'center',
  height: 36,
  borderRadius: Radius.Small,
  fontSize: 20,
  // Some would be drawn in the colour of the text.
  fontFamily: '"Noto Color Emoji", "Apple Color Emoji", "Segoe UI Emoji", sans-serif',
  selectors: {
    '&:hover': { backgroundColor: Color['Opacity Surface'] },
    '&[aria-pressed="true"]': { backgroundColor: Color['Opacity Surface - State 2'] },
  },
});

export const foot = style({ display: 'flex', gap: 8, paddingTop: 12 });

/*
 * Lays out the picture viewer as a column, with a head of fixed height and a stage that takes the
 * rest. In narrow windows and in column layouts the panel leaves the flow and covers its
 * positioned ancestor.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

/** Beside the chat where there is room for both, else over it. */
export const viewer = style({
  display: 'flex',
  flexDirection: 'column',
  flex: '0 0 50%',
  boxSizing: 'border-box',
  minWidth: 0,
  borderInlineStart: `1px solid ${Color['Border Subtle']}`,
  background: Color['Background Base'],
  '@media': {
    '(max-width: 900px)': { position: 'absolute', inset: 0, zIndex: 2 },
  },
  selectors: { '[data-is-column="true"] > &': { position: 'absolute', inset: 0, zIndex: 2 } },
});

export const head = style({
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  flexShrink: 0,
  boxSizing: 'border-box',
  height: 48,
  padding: '0 12px 0 16px',
});

/**
 * A flex item doesn't shrink below its text by default; the zero minimum width lets a long title
 * end in an ellipsis instead of pushing the buttons out.
 */
export const title = style({
  flex: 1,
  minWidth: 0,
  margin: 0,
  overflow: 'hidden',
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
});

export const stage = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  flex: 1,
  minHeight: 0,
  padding: 16,
  color: Color['Text Subtle'],
});

export const picture = style({ width: '100%', height: '100%', objectFit: 'contain' });

import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color, Radius, Type } = designTokens;

/** Rows reach so far over the edge of the texts, so that hovering moves none. */
const bleed = 12;

export const section = style({ marginTop: 28 });

export const heading = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  margin: '0 0 4px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Strong,
});

/** A row with all that stands in it. */
export const row = style({
  display: 'flex',
  alignItems: 'center',
  flexWrap: 'wrap',
  boxSizing: 'border-box',
  minHeight: 56,
  marginInline: -bleed,
  borderRadius: Radius.Medium,
  selectors: {
    '&:has(> button:enabled:not([aria-disabled="true"]):hover)': {
      background: Color['Opacity Surface'],
    },
    '&:has(> button:enabled:not([aria-disabled="true"]):active)': {
      background: Color['Opacity Surface - State 1'],
    },
  },
});

const isOff = ':is(:disabled, [data-disabled], [aria-disabled="true"])';

/** What of it is pressed, or only says something. */
export const main = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  flex: '1 1 0',
  // Controls that don't fit beside it go below.
  minWidth: 'min(200px, 100%)',
  minHeight: 56,
  boxSizing: 'border-box',
  padding: `8px ${bleed}px`,
  border: 0,
  borderRadius: Radius.Medium,
  background: 'none',
  color: Color['Text Base'],
  font: 'inherit',
  fontSize: Type.Size['Text Medium'],
  textAlign: 'start',
  cursor: 'default',
  selectors: {
    [`&${isOff}`]: { color: Color['Disabled On Surface'] },
    '&[data-tone="alert"]': { color: Color['Alert Base'] },
    '&:focus-visible': insetFocusRing,
  },
});

export const texts = style({ flex: 1, minWidth: 0, overflowWrap: 'anywhere' });

export const subtitle = style({
  display: 'block',
  maxWidth: 500,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  // The text isn't to stand out from its label.
  selectors: { [`${main}${isOff} &`]: { color: 'inherit' } },
});

export const value = style({ color: Color['Text Subtle'], fontSize: Type.Size['Text Small'] });

export const actions = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  flexShrink: 0,
  maxWidth: '100%',
  boxSizing: 'border-box',
  minHeight: 40,
  padding: `0 ${bleed}px`,
  selectors: {
    // By keyboard they are always within reach.
    [`${row}:not(:hover, :focus-within) > &[data-waits-for-hover]`]: { opacity: 0 },
  },
});

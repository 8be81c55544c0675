/*
 * Shared styles for the developer screens: stacked blocks, wrapping lines, cards, tables that
 * scroll sideways, and coloured JSON. Colours, radii and type sizes come from the design tokens.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type } = designTokens;

export const block = style({ display: 'flex', flexDirection: 'column', gap: 12 });

export const line = style({ display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: 8 });

/** Columns that don't fit are scrolled to, not squeezed. */
export const wide = style({ overflowX: 'auto' });

export const card = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 4,
  padding: 12,
  border: `1px solid ${Color['Border Subtle']}`,
  borderRadius: Radius.Medium,
});

/**
 * `pre-wrap` keeps the line breaks and indentation of the text yet still wraps it, and `anywhere`
 * breaks a long unspaced value, so the box scrolls downwards after 320px and not sideways.
 */
export const code = style({
  margin: 0,
  maxHeight: 320,
  overflow: 'auto',
  padding: 8,
  borderRadius: Radius.Small,
  background: Color['Background Subtle'],
  fontFamily: Type.Family.Monospace,
  fontSize: Type.Size['Text XSmall'],
  lineHeight: '16px',
  whiteSpace: 'pre-wrap',
  overflowWrap: 'anywhere',
  userSelect: 'text',
});
/** One long value would push the last column out of view for all. */
export const servedValue = style({ overflowWrap: 'anywhere' });
export const source = style({ whiteSpace: 'nowrap' });

export const jsonKey = style({ color: Color['Primary CTA Base'] });
export const jsonText = style({ color: Color['Success Base'] });
export const jsonOther = style({ color: Color['Warning Base'] });

export const pills = style({ display: 'flex', flexWrap: 'wrap', gap: 4 });

/**
 * Starts from 160px and takes the spare width of its line. `minWidth: 0` lets it shrink below the
 * width of its content.
 */
export const grow = style({ flex: '1 1 160px', minWidth: 0 });

export const overridden = style({ background: Color['Opacity Surface - State 1'] });
export const pinned = style({ background: Color['Opacity Surface'] });

/**
 * A shadow takes no room in the layout, so the line below the element shifts nothing.
 */
export const separated = style({ boxShadow: `0 2px 0 ${Color['Border Base']}` });

export const featureName = style({
  display: 'flex',
  minWidth: 260,
  alignItems: 'center',
  gap: 4,
  overflowWrap: 'anywhere',
  userSelect: 'text',
});

export const rows = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 4,
  margin: 0,
  padding: 0,
  listStyle: 'none',
});

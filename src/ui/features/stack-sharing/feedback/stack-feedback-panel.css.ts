/*
 * Lays out the feedback panel as a scrolling card of fixed width, where each question is a
 * wrapping row. The look of a chosen thumb hangs on aria-pressed.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type, Utilities } = designTokens;

/** Floats wherever its page puts it. */
export const panel = style({
  display: 'grid',
  gap: 8,
  boxSizing: 'border-box',
  width: 300,
  maxHeight: 'calc(100vh - 120px)',
  padding: 16,
  overflowY: 'auto',
  borderRadius: Radius.XLarge,
  background: Color['Background Raised'],
  boxShadow: Utilities.Boxshadow.Raised,
});

export const head = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'space-between',
});

export const question = style({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  minWidth: 0,
  margin: 0,
  padding: 0,
  border: 0,
});

/**
 * Floating takes the legend out of the fieldset's border, so that it lines up with the thumbs.
 */
export const label = style({
  float: 'left',
  flex: 1,
  padding: 0,
  fontSize: Type.Size['Text Small'],
});

export const thumb = style({
  selectors: { '&[aria-pressed="true"]': { color: Color['Selection Base'] } },
});

export const thumbIcon = style({
  selectors: { [`${thumb}[aria-pressed="true"] &`]: { fill: 'currentColor' } },
});

/**
 * The full basis puts the text area on its own line.
 */
export const details = style({ flexBasis: '100%', marginTop: 4 });

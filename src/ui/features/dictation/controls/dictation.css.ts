import { createVar, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';

const { Color, Type } = designTokens;

/** In place of everything else in the row. */
export const row = style({
  display: 'flex',
  // The row may have an elastic gap of its own.
  flex: '1000 1 0',
  alignItems: 'center',
  gap: 4,
  minWidth: 0,
});

/** Beside a text, which keeps most of the line. */
export const compactRow = style([row, { flex: '0 0 200px' }]);

export const time = style({
  ...tabularFigures,
  margin: '0 8px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  whiteSpace: 'nowrap',
});

export const barHeight = createVar();

export const waveform = style({
  display: 'flex',
  flex: 1,
  alignItems: 'center',
  justifyContent: 'flex-end',
  gap: 2,
  minWidth: 0,
  height: 28,
  overflow: 'hidden',
  maskImage: 'linear-gradient(90deg, transparent, #000 12%, #000 96%, transparent)',
  selectors: { '&[data-state="loading"]': { opacity: 0.45 } },
});

export const bar = style({
  flexShrink: 0,
  width: 2,
  height: barHeight,
  borderRadius: 1,
  background: Color['Border Bold'],
  opacity: 0.7,
  selectors: { '&[data-has-sound="true"]': { background: Color['Text Base'], opacity: 1 } },
});

/** Keeps its place. */
export const notYet = style({ visibility: 'hidden' });

import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const bar = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'space-between',
  // Long names of what was chosen need a line of their own in narrow windows.
  flexWrap: 'wrap',
  columnGap: 16,
  minHeight: 48,
});

/**
 * Gives way: what doesn't fit goes into its menu, but for the longest name of the one that is chosen. The
 * first name stands on the line of all texts.
 */
export const tabs = style({ flex: 1, minWidth: 160, marginLeft: 4 });

export const chips = style({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  gap: 4,
  minHeight: 48,
});

export const restingChip = style({ color: Color['Text Subtle'] });

export const clear = style({ color: Color['Text Subtle'], fontWeight: Type.Weight.Base });

export const chosenApps = style({
  display: 'inline-flex',
  alignItems: 'center',
  gap: 4,
  verticalAlign: 'middle',
});

export const chosenPerson = chosenApps;

export const appsLabel = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'space-between',
});

/** Higher than the line that it stands in. */
export const deselect = style({ margin: '-8px -8px -8px 0' });

export const chosenName = style({
  maxWidth: 120,
  overflow: 'hidden',
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
});

export const panel = style({ boxSizing: 'border-box', width: 320, padding: 8 });

export const dateFields = style({
  display: 'grid',
  gridTemplateColumns: 'repeat(2, minmax(0, 1fr))',
  gap: 12,
});

/*
 * Lays out the frequency editor as a grid of the switch row, the selects and the day buttons.
 * State comes in by attributes and not by further classes: `data-has-hour` opens a second column,
 * `aria-pressed` marks a chosen day.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color, Radius, Type } = designTokens;

export const editor = style({ display: 'grid', gap: 12, fontFamily: Type.Family.Text });

export const toggleRow = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'space-between',
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Strong,
});

/**
 * The zero minimum lets the frequency shrink below the width of its text, so a long label doesn't
 * push out the hour beside it.
 */
export const choices = style({
  display: 'grid',
  gap: 8,
  selectors: { '&[data-has-hour]': { gridTemplateColumns: 'minmax(0, 1fr) 160px' } },
});

export const days = style({
  display: 'grid',
  gridTemplateColumns: 'repeat(7, minmax(0, 1fr))',
  gap: 6,
});

export const day = style({
  height: 32,
  borderRadius: Radius.Circular,
  backgroundColor: Color['Opacity Surface'],
  color: Color['Text Base'],
  fontFamily: Type.Family.Text,
  fontSize: Type.Size['Text Small'],
  textAlign: 'center',
  selectors: {
    '&:hover:not(:disabled)': { backgroundColor: Color['Opacity Surface - State 1'] },
    '&[aria-pressed="true"]': {
      backgroundColor: Color['Selection Surface - State 1'],
      color: Color['Selection On Surface'],
      fontWeight: Type.Weight.Strong,
    },
    '&:focus-visible': focusRing,
  },
});

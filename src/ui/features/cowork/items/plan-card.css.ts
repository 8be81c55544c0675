/*
 * Styles for the frame and heading that the current plan and a proposed one share, and for the
 * list of steps in the former. A step takes its look from the data-status that its row sets: the
 * one in progress is darker and bolder.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';

const { Color, Radius, Type } = designTokens;

/**
 * The border is an inset shadow, which takes no room in the layout.
 */
export const card = style({
  padding: '6px 16px 8px',
  borderRadius: Radius.XLarge,
  boxShadow: `inset 0 0 0 1px ${Color['Border Subtle']}`,
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

export const head = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  minHeight: 32,
  color: Color['Text Base'],
  fontWeight: Type.Weight.Strong,
});

/**
 * The automatic margin takes up the free width and so moves the count to the far end of the
 * heading.
 */
export const count = style({
  ...tabularFigures,
  marginInlineStart: 'auto',
  color: Color['Text Subtle'],
  fontWeight: Type.Weight.Base,
});

export const steps = style({ margin: 0, padding: 0, listStyle: 'none' });

export const step = style({
  display: 'flex',
  alignItems: 'center',
  gap: 10,
  minHeight: 28,
  color: Color['Text Subtle'],
  selectors: {
    '&[data-status="inProgress"]': { color: Color['Text Base'], fontWeight: Type.Weight.Strong },
  },
});

export const toggle = style({
  display: 'inline-flex',
  alignItems: 'center',
  gap: 8,
  minWidth: 0,
  borderRadius: Radius.XSmall,
  textAlign: 'start',
  ':hover': { color: Color['Text Base'] },
});

export const proposal = style({ paddingBottom: 6 });

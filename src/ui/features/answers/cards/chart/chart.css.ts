/*
 * Styles for the chart figure, its drawing with tip and legend, and the pie with its list. Passing
 * states arrive as data attributes that the components set, so pointing at something changes an
 * attribute and not a class.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { card } from '../cards.css.ts';

const { Color, Radius, Type, Utilities } = designTokens;

export const figure = style([card, { margin: 0, paddingBottom: 12 }]);

export const plot = style({ position: 'relative' });

/**
 * The height follows from the ratio of the viewBox, and as a block the drawing leaves no gap for a
 * line of text below it.
 */
export const drawing = style({ display: 'block', width: '100%', height: 'auto' });

export const label = style({
  fill: Color['Text Subtle'],
  fontFamily: Type.Family.Text,
  fontSize: 11,
  fontVariantNumeric: 'tabular-nums',
});

/**
 * Transparent and not none, since an area without a fill wouldn't notice the pointer.
 */
export const group = style({
  fill: 'transparent',
  selectors: { '&[data-is-active="true"]': { fill: Color['Opacity Surface'] } },
});

/** The group behind them is what is pointed at. */
export const marks = style({ pointerEvents: 'none' });

/**
 * Placed within the plot, which is positioned for this. It ignores the pointer, or it would take
 * it from the group below and flicker.
 */
export const tip = style({
  position: 'absolute',
  display: 'flex',
  flexDirection: 'column',
  padding: '8px 12px',
  borderRadius: Radius.Medium,
  background: Color['Background Raised'],
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Raised}`,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  lineHeight: Type.Lineheight['Text XSmall'],
  fontVariantNumeric: 'tabular-nums',
  pointerEvents: 'none',
});

export const legend = style({
  display: 'flex',
  flexWrap: 'wrap',
  gap: '4px 16px',
  padding: '4px 16px 2px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
});

export const legendItem = style({
  display: 'flex',
  alignItems: 'center',
  gap: 6,
  overflowWrap: 'anywhere',
});

export const pie = style({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  gap: 24,
  padding: '12px 16px 4px',
});

/**
 * Shared by the pieces of the ring and the rows of the list, so that both fade alike.
 */
const dimmed = { selectors: { '&[data-is-dimmed="true"]': { opacity: 0.4 } } };

/**
 * A stroke in the colour of the background parts neighbouring pieces.
 */
export const slice = style({ ...dimmed, stroke: Color['Background Base'], strokeWidth: 1.5 });

export const slices = style({ flex: 1, minWidth: 200, margin: 0, padding: 0, listStyle: 'none' });

export const sliceRow = style({
  ...dimmed,
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  padding: '4px 0',
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  fontVariantNumeric: 'tabular-nums',
});

/**
 * Without flexShrink a long name beside it would squeeze the square.
 */
export const swatch = style({ flexShrink: 0, width: 10, height: 10, borderRadius: 3 });

export const sliceName = style({ flex: 1, minWidth: 0, overflowWrap: 'anywhere' });

export const share = style({ minWidth: 40, color: Color['Text Subtle'], textAlign: 'end' });

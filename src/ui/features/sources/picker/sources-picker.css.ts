/*
 * Styles the picker as a column of fixed height in which either the list or the empty state takes
 * the space that is left. The list scrolls inside that space, so a long one doesn't stretch the
 * picker.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';

const { Color, Radius, Type } = designTokens;

/** The picker's height stays, whatever it shows. */
export const picker = style({
  position: 'relative',
  display: 'flex',
  flexDirection: 'column',
  boxSizing: 'border-box',
  height: 440,
  padding: '12px 24px 20px',
  fontFamily: Type.Family.Text,
});

/**
 * Tabular figures have equal widths, so the text doesn't shift when the count changes.
 */
export const caption = style({
  ...tabularFigures,
  margin: '18px 0 4px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  fontWeight: Type.Weight.Strong,
});

/** Rows begin before their text. */
export const rows = style({
  flex: 1,
  minHeight: 0,
  overflowY: 'auto',
  margin: '0 -12px',
  padding: 0,
  listStyle: 'none',
});

/**
 * Serves as the drop area too: the component sets data-is-over while files hover, which colours
 * the dashed border and tints the background with 9% of the same colour.
 */
export const empty = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
  flex: 1,
  gap: 4,
  margin: '16px 0 0',
  padding: '0 20px',
  border: `1.5px dashed ${Color['Border Base']}`,
  borderRadius: Radius.XLarge,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  textAlign: 'center',
  selectors: {
    '&[data-is-over=true]': {
      borderColor: Color['Selection Base'],
      background: `color-mix(in srgb, ${Color['Selection Base']} 9%, transparent)`,
    },
  },
});

export const emptyTitle = style({
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Text Medium'],
});

/**
 * Keeps the lines of the hint short though the box is wider.
 */
export const emptyText = style({ maxWidth: 400 });

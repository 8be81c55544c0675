/*
 * Styles the folder listing: a table that holds only the headings, above a separate list of rows.
 * As the two share no layout, their columns line up only through matching numbers here.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';
import { cutText, detailText } from '#ui/design/tokens/row-texts.ts';

const { Color, Type } = designTokens;

/** Pixels. */
const sizeWidth = 110;

export const listing = style({
  display: 'flex',
  flex: 1,
  flexDirection: 'column',
  minHeight: 0,
  background: Color['Background Base'],
});

/**
 * The width leaves out the two margins of 8, which a table at 100% would push over the edge.
 */
export const head = style({
  width: 'calc(100% - 16px)',
  margin: '0 8px',
  borderBottom: `1px solid ${Color['Border Subtle']}`,
  tableLayout: 'fixed',
});

export const sizeColumn = style({ width: sizeWidth });

/**
 * Without the zero minimum the list would grow with its content instead of scrolling.
 */
export const rows = style({ flex: 1, minHeight: 0, padding: '4px 8px' });

/**
 * The height matches the estimatedHeight given to the list.
 */
export const row = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  height: 40,
  padding: '0 12px',
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
});

export const folder = style({ flexShrink: 0, color: Color['Text Subtle'] });
export const name = style({ ...cutText, flex: 1 });
/**
 * The heading's column starts 118 pixels from the right edge (8 + 110), this cell at 106 (8 + 12 +
 * 86), which is 12 inside it.
 */
export const size = style({
  ...detailText,
  ...tabularFigures,
  width: sizeWidth - 24,
  flexShrink: 0,
});

export const path = style({
  flexShrink: 0,
  padding: '8px 20px',
  borderBottom: `1px solid ${Color['Border Subtle']}`,
  background: Color['Background Base'],
});

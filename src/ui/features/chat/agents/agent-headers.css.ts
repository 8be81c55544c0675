/*
 * Styles the two headers of an agent: a centred column for the introduction and a two-column grid
 * for the chat. Both share the styles of title, description and maker.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const chatHeader = style({
  display: 'grid',
  gridTemplateColumns: 'auto 1fr',
  columnGap: 14,
  rowGap: 8,
  alignItems: 'center',
  padding: '16px 0 8px',
});

export const introHeader = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  gap: 12,
  maxWidth: 480,
  margin: '0 auto',
  padding: '32px 0 16px',
  textAlign: 'center',
});

export const title = style({
  margin: 0,
  color: Color['Text Base'],
  fontFamily: Type.Family.Title,
  fontSize: Type.Size['Title Medium'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Title Medium'],
  overflowWrap: 'anywhere',
});

export const description = style({
  margin: 0,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Text Medium'],
  overflowWrap: 'anywhere',
});

/**
 * The doubled class selector outranks the single-class colour of title and description, whatever
 * order the rules have in the sheet.
 */
export const placeholder = style({
  selectors: { '&&': { color: Color['Text Subtle'], opacity: 0.7 } },
});

export const maker = style({
  display: 'flex',
  alignItems: 'center',
  gap: 6,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

/**
 * Without the column, grid placement would put the maker under the icon instead of under the text.
 */
export const makerBelow = style([maker, { gridColumn: 2 }]);

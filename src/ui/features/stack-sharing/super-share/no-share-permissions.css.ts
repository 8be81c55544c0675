/*
 * Styles the file list of the modal, a fixed heading above rows that scroll.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const head = style({
  display: 'flex',
  justifyContent: 'space-between',
  marginTop: 16,
  paddingBottom: 4,
  borderBottom: `1px solid ${Color['Border Subtle']}`,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Action Small'],
  lineHeight: Type.Lineheight['Label Small'],
});

/**
 * At 40 pixels a row, five rows fit into the 200, and from the sixth on the list scrolls.
 */
export const rows = style({
  maxHeight: 200,
  margin: 0,
  padding: 0,
  overflowY: 'auto',
  listStyle: 'none',
});

export const row = style({ display: 'flex', alignItems: 'center', gap: 10, height: 40 });
/**
 * Without minWidth 0 a flex child won't shrink below its content, and long titles would not be
 * cut.
 */
export const name = style({ flex: 1, minWidth: 0 });

/*
 * Styles for a centred card with a sign, a title and a line of text below it.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { detailText, nameText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius } = designTokens;

export const place = style({
  display: 'flex',
  flex: 1,
  alignItems: 'center',
  justifyContent: 'center',
  minHeight: 0,
  overflow: 'auto',
  padding: 24,
});

/**
 * The width includes padding and border, so at 420 pixels 354 are left for text. Addresses seldom
 * have spaces, so they may break anywhere instead of running out of the card.
 */
export const card = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  boxSizing: 'border-box',
  width: '100%',
  maxWidth: 420,
  padding: 32,
  border: `1px solid ${Color['Border Subtle']}`,
  borderRadius: Radius.Large,
  background: Color['Background Base'],
  textAlign: 'center',
  overflowWrap: 'anywhere',
});

export const sign = style({ color: Color['Text Subtle'] });
export const title = style({ ...nameText, margin: '12px 0 4px' });
export const target = style({ ...detailText, margin: '0 0 20px' });
/**
 * Builds on target, so it keeps that text style and margin and changes only the colour.
 */
export const problem = style([target, { color: Color['Alert Base'] }]);

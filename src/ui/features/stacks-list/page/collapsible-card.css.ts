/*
 * Styles for a card's header row, its title and subtitle, and the line between header and content.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { cutText, detailText } from '#ui/design/tokens/row-texts.ts';

const { Color, Type } = designTokens;

export const header = style({ display: 'flex', alignItems: 'center', gap: 8 });

/**
 * With `minWidth: 0` this flex item can get narrower than its text. The selector asks for the
 * attribute's presence, whatever its value.
 */
export const texts = style({
  display: 'flex',
  flex: 1,
  alignItems: 'baseline',
  gap: 4,
  minWidth: 0,
  selectors: { '&[data-is-stacked]': { flexDirection: 'column', gap: 0 } },
});

export const title = style({
  ...cutText,
  maxWidth: '100%',
  margin: 0,
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Text Medium'],
  fontWeight: Type.Weight.Strong,
});

export const subtitle = style({ ...cutText, ...detailText, maxWidth: '100%' });
export const custom = style({ flex: 1, minWidth: 0 });

export const divider = style({
  height: 1,
  margin: '8px 0',
  border: 0,
  background: Color['Border Subtle'],
});

/*
 * Styles a bordered box whose parts stand in a column, along with the rows and small texts for it.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';
import { detailText, nameText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius, Type } = designTokens;

/**
 * The inset shadow draws a border that takes no space in the layout.
 */
export const panel = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 8,
  padding: 12,
  borderRadius: Radius.XLarge,
  background: Color['Background Subtle'],
  boxShadow: `inset 0 0 0 1px ${Color['Border Subtle']}`,
});

export const row = style({ display: 'flex', alignItems: 'center', gap: 4 });

export const title = style({ ...nameText, flex: 1 });

export const description = style({
  margin: 0,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: '20px',
});

/**
 * Figures of equal width keep the text from shifting as the number changes.
 */
export const count = style({ ...detailText, ...tabularFigures, flex: 1 });

/**
 * Hidden when empty, because an empty flex item would still cost a gap.
 */
export const saved = style({
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  selectors: { '&:empty': { display: 'none' } },
});

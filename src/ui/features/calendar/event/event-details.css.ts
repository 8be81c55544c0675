import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { detailText } from '#ui/design/tokens/row-texts.ts';

const { Type } = designTokens;

export const details = style({ display: 'grid', gap: 4, paddingTop: 6 });

export const guests = style({ ...detailText, display: 'flex', alignItems: 'center', gap: 8 });

/** The first lines of a description, until the user wants to see all of it. */
export const description = style({
  maxHeight: 80,
  overflow: 'hidden',
  fontSize: Type.Size['Text Small'],
  lineHeight: '20px',
  overflowWrap: 'anywhere',
  selectors: {
    '&[data-cut]': { maskImage: 'linear-gradient(to bottom, #000 50%, transparent)' },
    '&[data-whole]': { maxHeight: 'none' },
    '&:empty': { display: 'none' },
  },
});

/** The texts of links begin where all others do. */
export const links = style({ display: 'flex', flexWrap: 'wrap', gap: 4, marginInlineStart: -5 });

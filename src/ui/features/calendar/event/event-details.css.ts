import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { detailText } from '#ui/design/tokens/row-texts.ts';

const { Type } = designTokens;

export const details = style({ display: 'grid', justifyItems: 'start', gap: 8, paddingTop: 6 });

export const guests = style({ ...detailText, display: 'flex', alignItems: 'center', gap: 8 });

export const description = style({
  minWidth: 0,
  maxWidth: '100%',
  fontSize: Type.Size['Text Small'],
  lineHeight: '20px',
  overflowWrap: 'anywhere',
});

export const shortDescription = style([description, { maxHeight: 80, overflow: 'hidden' }]);

export const link = style({ marginInline: 0 });

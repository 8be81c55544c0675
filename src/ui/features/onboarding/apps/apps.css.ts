import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const suites = style({ display: 'grid', gap: 10, width: '100%' });

export const grid = style({
  display: 'grid',
  gridTemplateColumns: '1fr 1fr',
  gap: 8,
  width: '100%',
  marginBottom: 8,
  '@media': { '(width < 420px)': { gridTemplateColumns: '1fr' } },
});

export const failure = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
});

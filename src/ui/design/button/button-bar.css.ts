import { style } from '@vanilla-extract/css';
import { designTokens } from '../tokens/design-tokens.ts';

const gap = designTokens.Spacing['8'];

export const bar = style({ position: 'relative', minWidth: 0 });

export const row = style({ display: 'flex', alignItems: 'center', gap });

/** The copy that is measured: it takes the width of the bar and no height. */
export const measured = style({
  position: 'absolute',
  top: 0,
  left: 0,
  right: 0,
  height: 0,
  visibility: 'hidden',
});

export const measuredButtons = style({
  display: 'flex',
  flex: 1,
  minWidth: 0,
  gap,
  overflow: 'hidden',
});

/*
 * Lays out a step as a column of body and footer, and the grid that puts two panes side by side.
 */
import { createVar, style } from '@vanilla-extract/css';
import { designTokens } from '../tokens/design-tokens.ts';
import { tabularFigures } from '../tokens/fonts.ts';

const { Spacing } = designTokens;

export const step = style({ display: 'flex', flexDirection: 'column', gap: Spacing['24'] });

/**
 * Without the 0 the body could not become lower than its content in a step of fixed height.
 */
export const body = style({ flex: 1, minHeight: 0 });

export const footer = style({
  display: 'flex',
  alignItems: 'center',
  flexWrap: 'wrap',
  gap: Spacing['8'],
});

/** At the end of the line, whatever stands before it. */
export const counter = style({ marginInlineStart: 'auto', ...tabularFigures });

export const columns = createVar();

export const split = style({ display: 'grid', gridTemplateColumns: columns, height: '100%' });

/**
 * Lets wide content shrink instead of widening its column.
 */
export const pane = style({ minWidth: 0 });

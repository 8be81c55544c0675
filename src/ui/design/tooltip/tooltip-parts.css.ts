/*
 * Styles for the parts of a rich bubble: margins of paragraphs, a subtext that takes up the free
 * room of its line, and a row of buttons at the end.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '../tokens/design-tokens.ts';

const { Spacing } = designTokens;

/**
 * The doubled class outweighs rules with a single class, whatever their order in the stylesheet.
 */
export const text = style({ selectors: { 'p&&': { margin: 0 } } });
export const textWithMargin = style({
  selectors: { 'p&&': { margin: `${Spacing['8']} 0 ${Spacing['16']}` } },
});
export const subtext = style({ marginRight: 'auto' });
export const actions = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'flex-end',
  gap: Spacing['8'],
});

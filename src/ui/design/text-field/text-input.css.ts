import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color, Spacing } = designTokens;

export const container = style({
  display: 'flex',
  alignItems: 'center',
  gap: Spacing['8'],
  width: '100%',
  cursor: 'text',
});

export const accessory = recipe({
  base: { display: 'inline-flex', flexShrink: 0, color: Color['Text Subtle'] },
  variants: { position: { start: { order: -1 }, end: { order: 1 } } },
});

export const chips = style({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  gap: Spacing['4'],
  flex: 1,
  minWidth: 0,
  paddingBlock: 3,
});

export const input = recipe({
  base: {
    flex: 1,
    // Beside chips the input takes a line of its own before it gets too short to read.
    minWidth: 64,
    margin: 0,
    padding: 0,
    border: 0,
    outline: 'none',
    backgroundColor: 'transparent',
    color: 'inherit',
    font: 'inherit',
    textOverflow: 'ellipsis',
    // Our own button clears a field where it should be cleared.
    '::-webkit-search-cancel-button': { display: 'none' },
  },
});

import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { insetFocusRing } from '../tokens/focus-ring.ts';

const { Color, Radius, Spacing, Type } = designTokens;

export const headerCell = recipe({
  base: {
    boxSizing: 'border-box',
    padding: `${Spacing['8']} ${Spacing['12']}`,
    color: Color['Text Subtle'],
    fontFamily: Type.Family.Text,
    fontSize: Type.Size['Text Small'],
    fontWeight: Type.Weight.Strong,
    lineHeight: Type.Lineheight['Text Small'],
    textAlign: 'start',
  },
  variants: {
    isNative: { true: {}, false: { display: 'flex', alignItems: 'center', minWidth: 0 } },
    // The button has the padding, so that all of the cell can be pressed.
    isSortable: { true: { padding: 0 }, false: {} },
  },
});

export const sortButton = recipe({
  base: {
    display: 'flex',
    alignItems: 'center',
    gap: Spacing['4'],
    boxSizing: 'border-box',
    width: '100%',
    margin: 0,
    padding: `${Spacing['8']} ${Spacing['12']}`,
    border: 0,
    borderRadius: Radius.Small,
    background: 'none',
    color: 'inherit',
    font: 'inherit',
    textAlign: 'start',
    cursor: 'pointer',
    selectors: {
      '&:hover': { color: Color['Text Base'] },
      '&:focus-visible': insetFocusRing,
    },
  },
  variants: { isSortActive: { true: { color: Color['Text Base'] }, false: {} } },
});

/*
 * Styles a toggle button by three independent choices: variant, focus shadow and corner radius.
 * The base already has a transparent border of 1px, so outline just colours it and a button keeps
 * its size from one variant to another.
 */
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { focusRing } from '../tokens/focus-ring.ts';

const { Color, Radius, Utilities } = designTokens;

/**
 * There are no default variants: a choice left undefined adds no class, which is how the focus
 * shadow stays off.
 */
export const toggleButton = recipe({
  base: {
    display: 'inline-flex',
    margin: 0,
    padding: 0,
    border: '1px solid transparent',
    backgroundColor: 'transparent',
    color: Color['Text Base'],
    cursor: 'pointer',
    ':focus-visible': focusRing,
    ':disabled': { color: Color['Disabled On Surface'], cursor: 'default' },
  },
  variants: {
    variant: {
      filled: { backgroundColor: Color['Opacity Surface'] },
      borderless: {},
      outline: { borderColor: Color['Border Base'] },
    },
    boxShadow: { focus: { boxShadow: Utilities.Boxshadow['Focus Ring'] } },
    borderRadius: {
      small: { borderRadius: Radius.XSmall },
      medium: { borderRadius: Radius.Small },
      large: { borderRadius: Radius.Medium },
      circular: { borderRadius: Radius.Circular },
    },
  },
});

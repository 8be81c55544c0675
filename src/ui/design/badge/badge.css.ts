/*
 * Styles a small pill for a short text with or without an icon, which can also shrink to a bare
 * dot. Tone sets the colours and size the measures, and the dot replaces those measures with its
 * own; text and icon are for the parts inside.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { tabularFigures } from '../tokens/fonts.ts';

const { Color, Radius, Type } = designTokens;

/**
 * The order of the variants matters, as later ones win: isDot follows size, so an xsmall dot is 6
 * pixels high and not 16, and its minWidth of 0 lifts the limit of 16. In a pill, minWidth equals
 * the height, so that a single digit doesn't make it narrower than it is high.
 */
export const badge = recipe({
  base: {
    display: 'inline-flex',
    alignItems: 'center',
    justifyContent: 'center',
    flexShrink: 0,
    borderRadius: Radius.Circular,
    ...tabularFigures,
    fontSize: Type.Size['Text XSmall'],
    fontWeight: Type.Weight.Strong,
    lineHeight: 1,
    whiteSpace: 'nowrap',
  },
  variants: {
    tone: {
      neutral: { backgroundColor: Color['Opacity Surface'], color: Color['Text Subtle'] },
      subtle: { backgroundColor: Color['Background Base'], color: Color['Text Subtle'] },
      alert: { backgroundColor: Color['Alert Base'], color: Color['Alert On Base'] },
      success: { backgroundColor: Color['Success Base'], color: Color['Success On Base'] },
      attention: { backgroundColor: Color['Primary Base'], color: Color['Primary On Base'] },
      warning: { backgroundColor: Color['Warning Base'], color: Color['Warning On Base'] },
    },
    size: {
      xsmall: { height: 16, minWidth: 16, padding: '0 6px' },
      small: { height: 28, minWidth: 28, padding: '0 12px' },
    },
    withIconEnd: { true: { gap: 2 }, false: {} },
    isDot: {
      true: { width: 6, height: 6, minWidth: 0, padding: 0 },
      false: {},
    },
  },
  compoundVariants: [
    // A tint alone is too faint for so small a mark.
    {
      variants: { isDot: true, tone: 'neutral' },
      style: { backgroundColor: Color['Border Bold'] },
    },
    {
      variants: { isDot: true, tone: 'subtle' },
      style: { backgroundColor: Color['Border Bold'] },
    },
  ],
});

/**
 * Keeps the contents of the label on one middle line.
 */
export const text = style({ display: 'inline-flex', alignItems: 'center' });

/** An icon has air of its own, which the end of the pill needn't add to. */
export const icon = recipe({
  base: { display: 'inline-flex' },
  variants: {
    size: {
      xsmall: { marginLeft: -1, marginRight: -4 },
      small: { marginLeft: 0, marginRight: -4 },
    },
  },
});

/*
 * Styles the segmented control in three layers: the tinted surface, the indicator that marks the
 * choice, and the options above it. The indicator is one element placed by two variables, not a
 * background of the chosen option, which is what lets it slide.
 */
import { createVar } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { focusRing } from '../tokens/focus-ring.ts';
import { choiceWithoutColors } from '../tokens/without-colors.ts';

const { Color, Motion, Radius, Spacing, Type, Utilities } = designTokens;

/**
 * `isolate` gives the control a stacking context. Without it the indicator's `zIndex: -1` could
 * drop it behind the control's own background; with it the indicator lies between that and the
 * options.
 */
export const control = recipe({
  base: {
    position: 'relative',
    isolation: 'isolate',
    display: 'inline-flex',
    padding: 2,
    borderRadius: Radius.Medium,
    backgroundColor: Color['Opacity Surface'],
  },
  variants: {
    // A surface of its own: the tint alone would stand on the page, in the wrong mode.
    inverse: { true: { backgroundColor: Color['Background Subtle'] }, false: {} },
  },
});

/**
 * Both variables have no value here: whoever draws the indicator must set them, as lengths. The
 * offset counts from the control's outer edge, so the first option lies at 2 pixels, behind the
 * padding.
 */
export const indicatorOffset = createVar();
export const indicatorWidth = createVar();

/**
 * `insetBlock` repeats the control's padding of 2, so that the mark is as high as the options.
 * Change both together.
 */
export const indicator = recipe({
  base: {
    position: 'absolute',
    zIndex: -1,
    insetBlock: 2,
    insetInlineStart: indicatorOffset,
    width: indicatorWidth,
    borderRadius: Radius.Small,
    boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Raised}`,
    ...choiceWithoutColors,
  },
  variants: {
    // The chosen segment is always lighter than what it lies on.
    mode: {
      bright: { backgroundColor: Color['Background Raised'] },
      dark: { backgroundColor: Color['Opacity Surface - State 1'] },
    },
    // The mark slides from option to option, but not into its first place.
    isSliding: {
      true: {
        transitionProperty: 'inset-inline-start, width',
        transitionDuration: Motion.Presets.Position.Duration,
        transitionTimingFunction: Motion.Presets.Position.Easing,
      },
      false: {},
    },
  },
});

/**
 * With a height of 28 and the padding of 2 above and below, the control is 32 pixels high.
 * `:disabled` comes after the selected state, which has equal weight, so a disabled option looks
 * disabled even when chosen.
 */
export const option = recipe({
  base: {
    display: 'inline-flex',
    alignItems: 'center',
    justifyContent: 'center',
    gap: Spacing['4'],
    height: 28,
    borderRadius: Radius.Small,
    color: Color['Text Subtle'],
    fontFamily: Type.Family.Text,
    fontSize: Type.Size['Text Small'],
    fontWeight: Type.Weight.Strong,
    lineHeight: 1,
    whiteSpace: 'nowrap',
    cursor: 'pointer',
    ':hover': { color: Color['Text Base'] },
    ':focus-visible': focusRing,
    selectors: {
      '&[aria-selected="true"]': { color: Color['Text Base'] },
      '&:disabled': { color: Color['Disabled On Surface'], cursor: 'default' },
    },
  },
  variants: {
    variant: {
      text: { padding: `0 ${Spacing['12']}` },
      icon: { minWidth: 32 },
      avatar: { padding: `0 ${Spacing['4']}` },
    },
  },
});

/*
 * Redraws a native checkbox with one style. An inset shadow serves as the border, and a
 * pseudo-element clipped to a path is the check mark, present all the time and shown by its
 * opacity. The states change colours, shadow and cursor but no measures, so nothing around the box
 * shifts.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '../tokens/design-tokens.ts';
import { focusRing } from '../tokens/focus-ring.ts';
import { forcedColors } from '../tokens/without-colors.ts';

const { Color, Motion, Radius } = designTokens;

/** A check mark with round ends, on a grid of 16 px. */
const checkMark =
  'M3.76 8.94L6.26 11.44A.9 .9 0 0 0 7.54 10.16L5.04 7.66A.9 .9 0 0 0 3.76 8.94ZM7.58 11.39L12.28 5.99A.9 .9 0 0 0 10.92 4.81L6.22 10.21A.9 .9 0 0 0 7.58 11.39Z';

/**
 * The path counts in pixels and doesn't scale, so `width` and `height` can't change without it.
 * The mark is filled with `currentcolor`, which lets `:disabled` recolour it through `color`.
 * `:disabled` must stay below `:checked`: both weigh the same, and the later one wins for a box
 * that is both.
 */
export const checkbox = style({
  appearance: 'none',
  position: 'relative',
  flexShrink: 0,
  boxSizing: 'border-box',
  width: 16,
  height: 16,
  margin: 0,
  borderRadius: Radius.XSmall,
  backgroundColor: Color['Background Raised'],
  boxShadow: `inset 0 0 0 1.5px ${Color['Border Bold']}`,
  color: Color['Primary CTA On Base'],
  cursor: 'pointer',
  transition: `background-color ${Motion.Duration.XXFast} ${Motion.Easing.Linear}`,
  '::before': {
    content: '""',
    position: 'absolute',
    inset: 0,
    backgroundColor: 'currentcolor',
    clipPath: `path("${checkMark}")`,
    opacity: 0,
  },
  ':focus-visible': focusRing,
  // The system draws it: nothing of the above would be left.
  '@media': { [forcedColors]: { appearance: 'auto', '::before': { display: 'none' } } },
  selectors: {
    '&:checked': { backgroundColor: Color['Primary CTA Base'], boxShadow: 'none' },
    '&:checked::before': { opacity: 1 },
    '&:hover:not(:checked, :disabled)': { boxShadow: `inset 0 0 0 1.5px ${Color['Text Subtle']}` },
    '&:hover:checked:not(:disabled)': { backgroundColor: Color['Primary CTA Base - State 1'] },
    '&[aria-invalid="true"]:not(:checked)': {
      boxShadow: `inset 0 0 0 1.5px ${Color['Alert Base']}`,
    },
    '&:disabled': {
      backgroundColor: Color['Disabled Surface'],
      boxShadow: `inset 0 0 0 1.5px ${Color['Border Base']}`,
      color: Color['Disabled On Surface'],
      cursor: 'default',
    },
  },
});

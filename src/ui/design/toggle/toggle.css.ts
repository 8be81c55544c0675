/*
 * Styles a native check box as a sliding switch, with the input as the track and its `::before` as
 * the knob. State comes from the input's own pseudo-classes, so no script has to set a class.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '../tokens/design-tokens.ts';
import { focusRing } from '../tokens/focus-ring.ts';
import { forcedColors } from '../tokens/without-colors.ts';

const { Color, Motion, Radius } = designTokens;

/**
 * The knob travels what the track leaves free: 32 less 16 for the knob and 2 at either end is
 * 12px. It starts at the inline start, on the right in right-to-left text, so there it moves by
 * -12px. Change these sizes together.
 */
export const toggle = style({
  appearance: 'none',
  position: 'relative',
  flexShrink: 0,
  boxSizing: 'border-box',
  width: 32,
  height: 20,
  margin: 0,
  borderRadius: Radius.Circular,
  backgroundColor: Color['Border Bold'],
  cursor: 'pointer',
  transition: `background-color ${Motion.Duration.XFast} ${Motion.Easing.Linear}`,
  '::before': {
    content: '""',
    position: 'absolute',
    top: 2,
    insetInlineStart: 2,
    width: 16,
    height: 16,
    borderRadius: Radius.Circular,
    // White on both colours, in both modes.
    backgroundColor: Color['Primary CTA On Base'],
    boxShadow: '0 1px 2px rgb(0 0 0 / 0.2)',
    transition: `translate ${Motion.Duration.XFast} ${Motion.Easing.Enter}`,
  },
  ':focus-visible': focusRing,
  // The system draws it: nothing of the above would be left.
  '@media': { [forcedColors]: { appearance: 'auto', '::before': { display: 'none' } } },
  selectors: {
    '&:checked': { backgroundColor: Color['Primary CTA Base'] },
    '&:checked::before': { translate: '12px' },
    '&:checked:dir(rtl)::before': { translate: '-12px' },
    '&:hover:checked:not(:disabled)': { backgroundColor: Color['Primary CTA Base - State 1'] },
    '&:disabled': { opacity: 0.5, cursor: 'default' },
  },
});

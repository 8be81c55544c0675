/*
 * Builds the bar from two layers: a strip as wide as the nearest positioned element, which centres
 * its content, and the bar inside it. The strip lets the pointer through and the bar takes it
 * back, so what lies beside the bar can still be pressed.
 */
import { keyframes, style } from '@vanilla-extract/css';
import { windowHost } from '../snackbar/snackbar.css.ts';
import { designTokens } from '../tokens/design-tokens.ts';
import { tabularFigures } from '../tokens/fonts.ts';
import { edgeWithoutColors } from '../tokens/without-colors.ts';

const { Color, Motion, Radius, Spacing, Type, Utilities } = designTokens;

/**
 * Only the start is given, so the animation ends at the bar's own opacity and position.
 */
const rise = keyframes({ from: { opacity: 0, transform: 'translateY(12px)' } });

/** Over the lower edge of the nearest positioned element, in its middle. */
export const place = style({
  position: 'absolute',
  zIndex: 4,
  insetInline: 0,
  bottom: Spacing['20'],
  display: 'flex',
  justifyContent: 'center',
  paddingInline: Spacing['16'],
  pointerEvents: 'none',
  // A notice of the window would cover its buttons.
  selectors: { [`body:has(> .${windowHost}) &`]: { bottom: 72 } },
});

/**
 * With border-box the padding counts within the maximum of 100%, so a long bar stays inside the
 * strip.
 */
export const bar = style({
  ...tabularFigures,
  display: 'flex',
  alignItems: 'center',
  gap: Spacing['16'],
  boxSizing: 'border-box',
  minHeight: 56,
  maxWidth: '100%',
  padding: `${Spacing['8']} ${Spacing['12']} ${Spacing['8']} ${Spacing['20']}`,
  borderRadius: Radius.XXLarge,
  backgroundColor: Color['Background Raised'],
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Floating}`,
  ...edgeWithoutColors,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Text Medium'],
  pointerEvents: 'auto',
  animation: `${rise} ${Motion.Duration.XFast} ${Motion.Easing.Enter}`,
});

/*
 * Styles the pictures beside the onboarding steps: a raised card with logos, and apps placed
 * around a product in the middle. The shared objects raised and centered are spread into several
 * classes. Each app takes its place from the variables left and top, which whoever renders it has
 * to set.
 */
import { createVar, keyframes, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Motion, Radius, Type, Utilities } = designTokens;

/**
 * The outline is a shadow and not a border, so it adds nothing to the size of the box.
 */
const raised = {
  background: Color['Background Raised'],
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Raised}`,
};
const centered = { display: 'flex', alignItems: 'center', justifyContent: 'center' } as const;

/**
 * The padding is inside the 400 pixels, which leaves 344 for the content. In a parent narrower
 * than 448 pixels the card shrinks and keeps 48 free.
 */
export const card = style({
  ...raised,
  boxSizing: 'border-box',
  width: 400,
  maxWidth: 'calc(100% - 48px)',
  padding: 28,
  borderRadius: Radius.XXLarge,
});
export const logos = style({ display: 'flex', gap: 12, marginBottom: 20 });
export const logo = style({
  ...centered,
  width: 52,
  height: 52,
  borderRadius: Radius.XLarge,
  background: Color['Opacity Surface'],
});
export const cardTitle = style({
  display: 'block',
  marginBottom: 12,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Large'],
  fontWeight: Type.Weight.Strong,
});

export const orbits = style({
  ...centered,
  position: 'relative',
  width: 500,
  height: 500,
  flexShrink: 0,
});
export const orbit = style({
  position: 'absolute',
  border: `1px solid ${Color['Border Subtle']}`,
  borderRadius: Radius.Circular,
});
export const product = style({
  ...raised,
  ...centered,
  width: 92,
  height: 92,
  borderRadius: 26,
  color: Color['Text Base'],
});

/** From the middle. */
export const left = createVar();
/**
 * Needs a unit even for zero, since a bare 0 can't be added to pixels in calc().
 */
export const top = createVar();
const arrive = keyframes({ from: { opacity: 0, transform: 'scale(0.6)' } });

/**
 * Half of the width of 54 is 27, so offsets of 0px put the app exactly in the centre. The
 * keyframes have no end, so the animation runs to the normal look, and "backwards" holds the first
 * frame during a delay.
 */
export const app = style({
  ...raised,
  ...centered,
  position: 'absolute',
  left: `calc(50% - 27px + ${left})`,
  top: `calc(50% - 27px + ${top})`,
  width: 54,
  height: 54,
  borderRadius: Radius.XLarge,
  '@media': {
    '(prefers-reduced-motion: no-preference)': {
      animation: `${arrive} ${Motion.Duration.Medium} ${Motion.Easing.Balanced} backwards`,
    },
  },
});

/*
 * Styles the panel of sources: a head with the stack's facts, then groups of cards that fold away
 * under their headings.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';
import { detailText } from '#ui/design/tokens/row-texts.ts';

const { Color, Motion, Radius, Type } = designTokens;

/**
 * The 300 pixels include padding and border, and the panel neither shrinks nor scrolls along with
 * its neighbours. In windows up to 900 pixels wide it is gone altogether.
 */
export const panel = style({
  flexShrink: 0,
  boxSizing: 'border-box',
  width: 300,
  padding: 20,
  overflowY: 'auto',
  borderInlineStart: `1px solid ${Color['Border Subtle']}`,
  '@media': { '(max-width: 900px)': { display: 'none' } },
});

export const head = style({ display: 'grid', justifyItems: 'start', gap: 6, marginBottom: 16 });

export const name = style({
  margin: '6px 0 0',
  color: Color['Text Base'],
  fontSize: Type.Size['Title Small'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Title Small'],
});

export const fact = style({
  display: 'inline-flex',
  alignItems: 'center',
  gap: 6,
  ...detailText,
});

export const groupHead = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'space-between',
  width: '100%',
  padding: '8px 0',
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Strong,
});

/**
 * Turned by the `aria-expanded` of the button around it, so no class has to be switched. The icon
 * must stay a direct child of that button.
 */
export const chevron = style({
  transition: `rotate ${Motion.Duration.XXFast} ${Motion.Easing.Linear}`,
  selectors: { '[aria-expanded="false"] > &': { rotate: '-90deg' } },
});

/**
 * The negative side margins cancel the cards' own padding of 8, so their content lines up with the
 * heading while the hover colour reaches further out.
 */
export const cards = style({ display: 'grid', margin: '0 -8px 12px' });

/**
 * Placeholders use this style on a plain `div`, so hover and focus are tied to `button`.
 */
export const card = style({
  display: 'flex',
  alignItems: 'start',
  gap: 10,
  padding: 8,
  borderRadius: Radius.Medium,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  textAlign: 'start',
  selectors: {
    'button&:hover': { backgroundColor: Color['Opacity Surface'] },
    'button&:focus-visible': insetFocusRing,
  },
});

export const moreIcons = style({ display: 'flex', gap: 4 });

export const cardTexts = style({ display: 'grid', gap: 2, minWidth: 0 });

/**
 * Cuts a title after two lines, 36 pixels in all. The clamp works only together with the box
 * display, the orientation and the hidden overflow.
 */
export const cardTitle = style({
  display: '-webkit-box',
  overflow: 'hidden',
  lineHeight: '18px',
  WebkitBoxOrient: 'vertical',
  WebkitLineClamp: 2,
});

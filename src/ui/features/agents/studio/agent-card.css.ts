/*
 * Lays out a card 128 pixels high: a band with the icon and the tools, then the texts, with one
 * button stretched over all of it. The tools are hidden by opacity alone, so the keyboard still
 * reaches them, and focus or the pointer brings them out.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';
import { cutText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius, Type, Utilities } = designTokens;

/**
 * The position makes the card the frame for the stretched button. The hover shadow repeats the
 * outline, because a new box-shadow replaces the old one entirely.
 */
export const card = style({
  position: 'relative',
  height: 128,
  borderRadius: Radius.XLarge,
  backgroundColor: Color['Background Raised'],
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}`,
  selectors: {
    '&:hover': {
      boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Raised}`,
    },
  },
});

/** What opens the card, above its texts. */
export const open = style({
  position: 'absolute',
  inset: 0,
  borderRadius: Radius.XLarge,
  selectors: { '&:focus-visible': focusRing },
});

/**
 * The card doesn't clip its content, so the band rounds its own upper corners.
 */
export const band = style({
  display: 'flex',
  alignItems: 'center',
  height: 64,
  padding: '0 12px 0 16px',
  borderRadius: `${Radius.XLarge} ${Radius.XLarge} 0 0`,
  fontSize: 30,
  lineHeight: 1,
});

/**
 * The position lifts the tools above the stretched button, which would otherwise take their
 * presses. The sibling selector works only while that button comes before the band in the markup.
 * Devices without hover show the tools at all times.
 */
export const tools = style({
  position: 'relative',
  display: 'flex',
  gap: 4,
  marginInlineStart: 'auto',
  opacity: 0,
  selectors: {
    [`${card}:hover &, ${open}:focus-visible ~ ${band} &, &:focus-within`]: { opacity: 1 },
  },
  '@media': { '(hover: none)': { opacity: 1 } },
});

export const texts = style({ padding: '9px 16px 0' });

export const head = style({ display: 'flex', alignItems: 'center', gap: 6 });

export const title = style({
  ...cutText,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Text Medium'],
});

export const description = style({
  ...cutText,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

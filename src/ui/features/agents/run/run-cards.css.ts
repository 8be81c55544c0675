/*
 * Styles for two lists of cards, the past runs of an agent and the documents it knows. The card is
 * the positioned box that paints the backgrounds, the link inside it fills its width and carries
 * the padding, and the tools lie over the link's upper corner. Text inside is either clamped to
 * two lines or cut to make room for the tools.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';
import { cutText, detailText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius, Type } = designTokens;

/**
 * The clamp works only when the box display, the vertical orientation and the hidden overflow
 * stand together. Breaking anywhere keeps a long address from running out of the card.
 */
const twoLines = {
  display: '-webkit-box',
  overflow: 'hidden',
  WebkitBoxOrient: 'vertical',
  WebkitLineClamp: 2,
  overflowWrap: 'anywhere',
} as const;

export const section = style({ marginTop: 20 });

export const heading = style([
  detailText,
  {
    display: 'flex',
    alignItems: 'center',
    gap: 4,
    minHeight: 28,
    margin: 0,
    fontWeight: Type.Weight.Strong,
  },
]);

/**
 * The negative margin equals the link's side padding of 10, so text lines up with the heading
 * while backgrounds reach past it.
 */
export const list = style({ margin: '0 -10px', padding: 0, listStyle: 'none' });

/**
 * Both selectors weigh the same, so the later one wins: the current card keeps its selection
 * colour under the pointer.
 */
export const card = style({
  position: 'relative',
  borderRadius: Radius.Medium,
  selectors: {
    '&:hover': { background: Color['Opacity Surface'] },
    '&:has([aria-current])': { background: Color['Selection Surface'] },
  },
});

export const link = style({
  display: 'block',
  boxSizing: 'border-box',
  width: '100%',
  padding: '8px 10px',
  borderRadius: Radius.Medium,
  color: Color['Text Base'],
  textAlign: 'start',
  textDecoration: 'none',
  selectors: { '&:focus-visible': insetFocusRing },
});

export const title = style({
  ...twoLines,
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

export const place = style([
  detailText,
  { display: 'flex', alignItems: 'center', gap: 6, marginTop: 2 },
]);

/** Leaves room for the button that deletes. */
export const time = style({
  ...cutText,
  display: 'flex',
  alignItems: 'center',
  gap: 6,
  paddingInlineEnd: 28,
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Text Small'],
});

export const clock = style({ display: 'inline-flex', color: Color['Text Subtle'] });

export const preview = style([detailText, twoLines]);

/**
 * Hidden by opacity and not by display, so that the keyboard can still reach the button, and focus
 * then reveals it. Where nothing can hover, it stays visible.
 */
export const tools = style({
  position: 'absolute',
  top: 4,
  insetInlineEnd: 4,
  opacity: 0,
  selectors: { [`${card}:hover &, ${card}:focus-within &`]: { opacity: 1 } },
  '@media': { '(hover: none)': { opacity: 1 } },
});

export const placeholder = style({ display: 'grid', gap: 8, padding: '8px 0' });

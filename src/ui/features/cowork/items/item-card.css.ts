/*
 * Styles for the cards and one-line rows of what an agent does. A card is a head of one line, with
 * an icon, a label that takes the free width and an end that keeps its size, above a body for
 * details. The look of a card reaches its icon through the data-look attribute that ItemCard sets
 * on the outer element.
 */
import { globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';
import { cutText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius, Type } = designTokens;

export const card = style({
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

export const head = style({ display: 'flex', alignItems: 'center', gap: 8, minHeight: 26 });

/**
 * The child selectors reach only an icon in a div directly below the card, so the nesting in
 * ItemCard has to stay as it is.
 */
export const icon = style({
  flexShrink: 0,
  selectors: { '[data-look="failed"] > div > &': { color: Color['Alert Base'] } },
});

export const label = style({ ...cutText, flex: 1 });

const code = {
  fontFamily: Type.Family.Monospace,
  fontSize: 12,
  letterSpacing: '-0.01em',
} as const;

export const command = style([label, code]);

/** How it ended and how long it took. */
export const end = style({
  ...tabularFigures,
  display: 'flex',
  alignItems: 'center',
  gap: 6,
  flexShrink: 0,
  fontSize: Type.Size['Text XSmall'],
});

globalStyle(`${end} [data-status="completed"]`, { color: Color['Text Subtle'] });

/**
 * The 22 pixels at the left are the icon's 14 and the gap of 8, so details line up with the label.
 * ItemCard renders the body even without details, and the empty one is hidden so that its padding
 * takes no room.
 */
export const body = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'flex-start',
  gap: 4,
  padding: '0 0 6px 22px',
  overflowWrap: 'anywhere',
  selectors: { '&:empty': { display: 'none' } },
});

/** The button's text stands below that of the card. */
export const toggle = style({ marginInlineStart: -9 });

/**
 * The padding counts towards the 200 pixels: 188 remain, which is ten lines of 18 and part of the
 * next, a hint that there is more. lineHeight has to be set here because code has none.
 */
export const text = style({
  boxSizing: 'border-box',
  width: '100%',
  maxHeight: 200,
  margin: 0,
  overflow: 'auto',
  padding: '6px 10px',
  borderRadius: Radius.Small,
  background: Color['Opacity Surface'],
  whiteSpace: 'pre-wrap',
  ...code,
  lineHeight: '18px',
  ':focus-visible': focusRing,
});

export const change = style({ display: 'flex', gap: 8, width: '100%', minWidth: 0 });

/**
 * Without minWidth 0 a long path couldn't become narrower than its content and would push the word
 * for the change out of the row.
 */
export const path = style({ flex: 1, minWidth: 0 });

export const openPath = style({
  maxWidth: '100%',
  borderRadius: Radius.XSmall,
  color: Color['Text Base'],
  textAlign: 'start',
  ':hover': { textDecoration: 'underline', textUnderlineOffset: '0.2em' },
});

export const detail = style({ fontSize: Type.Size['Text XSmall'] });

export const failure = style({ color: Color['Alert Base'] });

/** A row that is nothing but a text. */
export const line = style([
  card,
  { display: 'flex', gap: 8, padding: '3px 0', overflowWrap: 'anywhere', whiteSpace: 'pre-wrap' },
]);

export const lineIcon = style({ flexShrink: 0, marginTop: 3 });

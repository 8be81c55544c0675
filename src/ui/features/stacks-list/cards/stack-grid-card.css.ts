/*
 * Lays out a stack card: the coloured strip on top, below it the name, the details and the access
 * line, with the actions laid over the strip. The card is the positioned box that the edge, the
 * actions and the name's press area measure themselves against, so the content and the name
 * between them have to stay unpositioned. Hover, focus inside and an open menu raise the card and
 * show the actions under the same condition.
 */
import { createVar, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';
import { cutText, detailText } from '#ui/design/tokens/row-texts.ts';
import { dimmedInDark } from '#ui/design/tokens/surfaces.ts';

const { Color, Radius, Type, Motion, Utilities } = designTokens;

/**
 * Each cover sets it inline, since the colour comes from the stack's data; the strip only reads
 * it.
 */
export const band = createVar();

/**
 * In pixels, and exported as a number so that code which places cards can reckon with it.
 */
export const cardHeight = 208;

/**
 * Cuts off what overflows, which rounds the picture's corners too. The name has no outline of its
 * own, so the card draws the focus ring for it. An expanded menu counts like hover, since the
 * pointer may have left the card for the menu.
 */
export const card = style({
  position: 'relative',
  display: 'flex',
  flexDirection: 'column',
  minWidth: 0,
  height: cardHeight,
  overflow: 'hidden',
  borderRadius: Radius.XLarge,
  background: Color['Background Raised'],
  transition: `box-shadow ${Motion.Duration.XXFast} ${Motion.Easing.Linear}`,
  // The edge lies over the strip, so that it runs around the whole card.
  '::after': {
    content: '""',
    position: 'absolute',
    inset: 0,
    borderRadius: 'inherit',
    boxShadow: `inset 0 0 0 1px ${Color['Opacity Surface - State 2']}`,
    pointerEvents: 'none',
  },
  selectors: {
    '&:is(:hover, :focus-within, :has([aria-expanded="true"]))': {
      boxShadow: Utilities.Boxshadow.Raised,
    },
    '&:has([data-opens]:focus-visible)': focusRing,
  },
});

/**
 * Must not shrink, or a long name below would squeeze it.
 */
export const strip = style({
  position: 'relative',
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'space-between',
  flexShrink: 0,
  height: 72,
  padding: '0 12px 0 16px',
  background: band,
});

/**
 * Fills the strip whatever the picture's proportions: it is cropped, not stretched.
 */
export const picture = style({
  ...dimmedInDark,
  position: 'absolute',
  inset: 0,
  width: '100%',
  height: '100%',
  objectFit: 'cover',
});

/** Above the picture. */
export const sign = style({ position: 'relative', display: 'inline-flex' });

/** On the strip, above the name's button, which covers the card. */
export const actions = style({
  position: 'absolute',
  zIndex: 1,
  insetInlineEnd: 12,
  top: 20,
  display: 'flex',
  gap: 4,
  opacity: 0,
  selectors: {
    [`${card}:is(:hover, :focus-within, :has([aria-expanded="true"])) &`]: { opacity: 1 },
  },
});

/**
 * Gets what the strip leaves: 208 - 72 = 136 pixels, of which the padding takes 14 and 16, so 106
 * remain for name, details and access line.
 */
export const content = style({
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  minHeight: 0,
  padding: '14px 16px 16px',
});

/** Takes every press on the card that no other button takes. */
export const name = style({
  color: Color['Text Base'],
  textAlign: 'start',
  outline: 'none',
  '::before': { content: '""', position: 'absolute', inset: 0 },
});

/**
 * Cuts the name after two lines; the clamp works only together with this display, orientation and
 * hidden overflow.
 */
export const nameText = style({
  display: '-webkit-box',
  overflow: 'hidden',
  WebkitLineClamp: 2,
  WebkitBoxOrient: 'vertical',
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Label Medium'],
  fontWeight: Type.Weight.Strong,
});

export const meta = style({
  ...tabularFigures,
  marginTop: 4,
  ...cutText,
  ...detailText,
});

/**
 * The automatic margin pushes it to the card's lower edge, however many lines the name has. Being
 * positioned and later in the card than the name, it lies above the name's press area.
 */
export const access = style({
  position: 'relative',
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'space-between',
  gap: 8,
  height: 24,
  marginTop: 'auto',
});

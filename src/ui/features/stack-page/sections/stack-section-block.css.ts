/*
 * Styles one section of the stack page, from its head and description to the marks shown during a
 * drag. States come in as data and aria attributes, so an attribute renamed in a component must be
 * renamed here too. Absolutely placed parts need a positioned parent, which `section` and
 * `between` provide. The drop lines aim at the middle of the 24px gap: one is 2px high at -13px,
 * the other begins 11px into the gap, so both centre 12px from the section. Change these numbers
 * together.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';
import { detailText } from '#ui/design/tokens/row-texts.ts';
import { selectionTint } from '#ui/design/tokens/tints.ts';

const { Color, Motion, Radius, Type } = designTokens;

/**
 * The ring around a section that takes items reaches 4px above and below it and 8px to the sides.
 * It lets the pointer through, so the items under it can still be reached.
 */
export const section = style({
  position: 'relative',
  scrollMarginTop: 16,
  selectors: {
    '&[data-dragged]': { opacity: 0.4 },
    '&[data-takes-items]::before': {
      content: '""',
      position: 'absolute',
      inset: '-4px -8px',
      borderRadius: Radius.Medium,
      boxShadow: `inset 0 0 0 2px ${Color['Selection Base']}`,
      pointerEvents: 'none',
    },
  },
});

export const head = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  minHeight: 28,
  marginBottom: 8,
});

/** The first section has no name: its menu stands above its items. */
export const bareHead = style({
  position: 'absolute',
  zIndex: 1,
  insetInlineEnd: 0,
  bottom: '100%',
  display: 'flex',
});

/**
 * Without `minWidth: 0` a long title could not get narrower than its content in the flex row.
 * While edited, it takes the free width.
 */
export const title = style({
  display: 'flex',
  minWidth: 0,
  margin: 0,
  color: Color['Text Base'],
  fontSize: Type.Size['Title Small'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Title Small'],
  selectors: { '&[data-is-edited]': { flex: 1 } },
});

/**
 * `detailText` is spread last and wins where it sets the same property.
 */
export const count = style({
  ...tabularFigures,
  flexShrink: 0,
  ...detailText,
});

/**
 * The arrow turns only when it is exactly two levels below the element with `aria-expanded`; one
 * wrapper more or less stops that.
 */
export const chevron = style({
  transition: `rotate ${Motion.Duration.XXFast} ${Motion.Easing.Linear}`,
  selectors: { '[aria-expanded="false"] > * > &': { rotate: '-90deg' } },
});

/** The tools show when somebody may want them. */
export const tools = style({
  display: 'flex',
  gap: 2,
  opacity: 0,
  selectors: {
    [`${section}:hover &, ${section}:focus-within &, &:has([aria-expanded="true"][aria-haspopup]), &[data-is-closed]`]:
      { opacity: 1 },
  },
});

/**
 * The negative margin takes back 6px of the 8px below the head. Line breaks of the text are kept,
 * while runs of spaces become one.
 */
export const description = style({
  maxWidth: 620,
  margin: '-6px 0 10px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  whiteSpace: 'pre-line',
});

/** Where a section that is dragged would go. */
export const edge = style({
  position: 'absolute',
  insetInline: 0,
  height: 2,
  borderRadius: 1,
  backgroundColor: Color['Selection Base'],
  selectors: {
    '&[data-edge="top"]': { top: -13 },
    '&[data-edge="bottom"]': { bottom: -13 },
  },
});

/** The room between two sections. */
export const between = style({
  position: 'relative',
  height: 24,
  selectors: {
    '&[data-is-over]::after': {
      content: '""',
      position: 'absolute',
      insetInline: 0,
      top: 11,
      height: 2,
      borderRadius: 1,
      backgroundColor: Color['Selection Base'],
    },
    '&[data-is-last]': { height: 64 },
  },
});

/**
 * Fills its positioned parent, so it is as high as the gap it covers.
 */
export const newSection = style({
  position: 'absolute',
  zIndex: 1,
  insetInline: 0,
  top: 0,
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  height: '100%',
  borderRadius: Radius.Medium,
  backgroundColor: selectionTint,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Strong,
});

/** The place of the first section while that has no items. */
export const emptied = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  height: 32,
  marginBottom: 8,
  borderRadius: Radius.Medium,
  ...detailText,
  selectors: {
    '&[data-is-offered]': { boxShadow: `inset 0 0 0 1px ${Color['Border Base']}` },
    '&[data-is-over]': { backgroundColor: selectionTint, color: Color['Text Base'] },
  },
});

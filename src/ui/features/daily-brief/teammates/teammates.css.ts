/*
 * Styles the column of teammates: a bar that sticks to the top and scrolls sideways, and sections
 * that pass beneath it and leave room for it when scrolled to.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { cutText } from '#ui/design/tokens/row-texts.ts';
import { selectionTint } from '#ui/design/tokens/tints.ts';

const { Color, Motion, Radius, Type } = designTokens;

/** Pixels, with the room around it. */
const jumpRowHeight = 48;

/**
 * Isolation keeps the zIndex of the bar within this column, so it doesn't compete with layers
 * elsewhere on the page.
 */
export const teammates = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 16,
  isolation: 'isolate',
});

export const jumps = style({
  position: 'sticky',
  top: 0,
  zIndex: 2,
  display: 'flex',
  gap: 6,
  padding: '8px 0',
  overflowX: 'auto',
  background: Color['Background Base'],
  scrollbarWidth: 'none',
});

/**
 * The negative margin cancels the padding at the sides: the text stays in line with its
 * surroundings while the highlight reaches 12 pixels further out. The scroll margin keeps a
 * section that is jumped to from ending up behind the bar.
 */
export const section = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 8,
  margin: '0 -12px',
  padding: '8px 12px',
  borderRadius: Radius.Large,
  scrollMarginTop: jumpRowHeight,
  transition: `background ${Motion.Duration.Fast} ${Motion.Easing.Linear}`,
  selectors: { '&[data-is-highlighted="true"]': { background: selectionTint } },
});

export const head = style({ display: 'flex', alignItems: 'center', gap: 8 });

export const name = style([
  cutText,
  {
    flex: 1,
    margin: 0,
    fontSize: Type.Size['Text Large'],
    fontWeight: Type.Weight.Strong,
    lineHeight: Type.Lineheight['Text Large'],
  },
]);

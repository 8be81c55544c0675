/*
 * Styles the section navigator: a narrow sketch of lines in the margin, and the panel with the
 * full list that lies over it. Two values are left to the components as CSS variables, the length
 * of a line and the height of the list. States come in as data attributes or are read from hover,
 * focus and aria-expanded, so the components switch no classes for them.
 */
import { createVar, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { cutText } from '#ui/design/tokens/row-texts.ts';

const { Color, Motion, Radius, Type, Utilities } = designTokens;

/** Stays beside the sections while they scroll, in the margin of the page. */
export const place = style({
  position: 'sticky',
  zIndex: 3,
  top: 64,
  height: 0,
  marginInlineStart: -30,
  '@container': { '(max-width: 600px)': { display: 'none' } },
});

/** The sections at rest: a line for each, as long as its title. */
export const sketch = style({
  display: 'grid',
  gap: 9,
  boxSizing: 'border-box',
  width: 28,
  padding: '8px 4px 8px 0',
});

/** The keyboard's way to the list. It lies over the sketch. */
export const opener = style({
  position: 'absolute',
  top: 0,
  insetInlineStart: 0,
  width: 28,
  height: '100%',
  minHeight: 40,
  overflow: 'hidden',
  borderRadius: Radius.XSmall,
  color: 'transparent',
  fontSize: 1,
});

/**
 * Has to be set on the line or on something around it; without a value the width falls back to
 * auto.
 */
export const lineWidth = createVar();

export const line = style({
  width: lineWidth,
  height: 2,
  borderRadius: 1,
  background: Color['Border Base'],
  transition: `background ${Motion.Duration.XXFast} ${Motion.Easing.Linear}`,
  selectors: { '&[data-is-current]': { background: Color['Text Subtle'] } },
});

/**
 * Taken out of the flow, so opening it moves nothing on the page. The first shadow draws the one
 * pixel border and adds nothing to the 240 pixels.
 */
export const panel = style({
  position: 'absolute',
  top: -8,
  insetInlineStart: 0,
  boxSizing: 'border-box',
  width: 240,
  padding: 6,
  borderRadius: Radius.Large,
  background: Color['Background Raised'],
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Raised}`,
});

export const listHeight = createVar();

/**
 * The given height holds up to half of the window: in one 800 pixels high, a list of 600 is cut to
 * 400.
 */
export const list = style({ height: listHeight, maxHeight: '50vh' });

/**
 * The mark for a drop is an inset shadow, which takes no room, so the row keeps its size while
 * items are dragged over it.
 */
export const row = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  boxSizing: 'border-box',
  minHeight: 30,
  padding: '0 4px 0 10px',
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  lineHeight: '18px',
  selectors: {
    '&[data-is-current]': { fontWeight: Type.Weight.Strong },
    '&[data-takes-items]': {
      borderRadius: Radius.Small,
      boxShadow: `inset 0 0 0 2px ${Color['Selection Base']}`,
    },
  },
});

export const name = style({
  flex: 1,
  ...cutText,
});

/**
 * Hidden by opacity alone: the button keeps its place, so the title doesn't shift, and the Tab key
 * can still reach it. The last selector keeps it visible while its menu is open and the pointer
 * has left the row.
 */
export const tools = style({
  display: 'flex',
  opacity: 0,
  selectors: {
    [`${row}:hover &, [role="row"]:focus-within &, &:has([aria-expanded="true"])`]: { opacity: 1 },
  },
});

/**
 * The padding counts within the full width, so the button doesn't stick out of its container. The
 * hover colour leaves out the disabled state, which would otherwise look as if it could be
 * pressed.
 */
export const create = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  boxSizing: 'border-box',
  width: '100%',
  minHeight: 30,
  padding: '0 10px',
  borderRadius: Radius.Small,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  selectors: {
    '&:hover:not(:disabled)': { backgroundColor: Color['Opacity Surface'] },
    '&:disabled': { color: Color['Disabled On Surface'] },
  },
});

/*
 * Styles for the rows of past runs, their loading placeholders and the messages shown in place of
 * a list. The row is the frame of reference: it is positioned, and its hover or inner focus
 * reveals the tools. Those are hidden by opacity instead of `display`, so the keyboard can still
 * reach them and thereby make them visible. On devices without hover they stay visible.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { rowTarget } from '#ui/design/tokens/row-target.ts';
import { cutText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius, Type } = designTokens;

export const list = style({ margin: 0, padding: 0, listStyle: 'none' });

/**
 * The side margins of -12px cancel the padding of 12px: the content lines up with its surroundings
 * while the hover background reaches 12px further out. The loading skeleton uses this style too,
 * so a new height changes both.
 */
export const row = style({
  position: 'relative',
  display: 'flex',
  alignItems: 'center',
  gap: 14,
  height: 60,
  margin: '0 -12px',
  padding: '0 12px',
  borderRadius: Radius.Large,
  selectors: { '&:hover': { background: Color['Opacity Surface'] } },
});

export const placeholder = style({ display: 'grid', gap: 8, flex: 1 });

/**
 * Positioned, so that an absolutely placed child such as `clock` is measured from this box. It has
 * the same 40 by 40 size as the skeleton's box, which keeps the text from shifting once the runs
 * arrive.
 */
export const tile = style({
  position: 'relative',
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  flexShrink: 0,
  width: 40,
  height: 40,
  color: Color['Text Subtle'],
});

/**
 * Hangs 4px over the corner: in a tile 40 wide, a badge of 16 spans 28 to 44. The inline inset
 * moves it to the other side in right-to-left text.
 */
export const clock = style({
  position: 'absolute',
  insetInlineEnd: -4,
  bottom: -4,
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  width: 16,
  height: 16,
  borderRadius: Radius.Circular,
  background: Color['Background Base'],
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}`,
  color: Color['Text Subtle'],
});

/** The whole row is the link. */
export const link = style({
  ...rowTarget,
  color: Color['Text Base'],
  textDecoration: 'none',
});

export const head = style({
  ...cutText,
  display: 'block',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

export const agent = style({
  color: Color['Text Base'],
  fontWeight: Type.Weight.Strong,
  // Its direction is none of the time's beside it.
  unicodeBidi: 'isolate',
});

export const title = style({
  ...cutText,
  display: 'block',
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Text Medium'],
});

/** Above the link. */
export const tools = style({
  position: 'relative',
  zIndex: 1,
  display: 'flex',
  opacity: 0,
  selectors: { [`${row}:hover &, ${row}:focus-within &`]: { opacity: 1 } },
  '@media': { '(hover: none)': { opacity: 1 } },
});

export const chevron = style({ flexShrink: 0, color: Color['Text Subtle'] });

export const more = style({ display: 'flex', justifyContent: 'center', paddingTop: 12 });

export const message = style({
  padding: '48px 16px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
  textAlign: 'center',
});

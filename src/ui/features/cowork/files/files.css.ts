/*
 * Lays out the pane of an open file as a column in which only one part scrolls. The bars keep
 * their height with flexShrink 0, while the growing parts take what is left with flex 1 and
 * minHeight 0. The text and the changes are the two scroll areas, and both draw their focus ring
 * inside. The name of the highlight is shared with the plugin that registers ranges under it.
 */
import { globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';
import { cutText } from '#ui/design/tokens/row-texts.ts';
import { message as inPlaceOfAll } from '../session/session-chat.css.ts';

const { Color, Type } = designTokens;

/**
 * Without minHeight 0 a long file would stretch the column to its full height, and nothing inside
 * would scroll.
 */
export const pane = style({ display: 'flex', flexDirection: 'column', flex: 1, minHeight: 0 });

export const head = style({
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  flexShrink: 0,
  boxSizing: 'border-box',
  height: 48,
  padding: '0 12px 0 20px',
  borderBottom: `1px solid ${Color['Border Subtle']}`,
});

export const icon = style({ flexShrink: 0, marginInlineEnd: 4 });

/**
 * Spread first, so that the fields below win where cutText sets the same ones.
 */
export const name = style({
  ...cutText,
  flex: 1,
  margin: 0,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
});

/** In place of the file. */
export const message = style([inPlaceOfAll]);

export const viewer = style({
  position: 'relative',
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  minHeight: 0,
});

// A text

export const banner = style({ flexShrink: 0, margin: '12px 20px 0' });

/**
 * The margins and the sticky top of formats undo this padding of 20px and 24px, so these numbers
 * must change together.
 */
export const text = style({
  flex: 1,
  minHeight: 0,
  overflowY: 'auto',
  padding: '20px 24px 24px',
  color: Color['Text Base'],
  overflowWrap: 'anywhere',
  ':focus-visible': insetFocusRing,
});

/** Stays while the text scrolls below. */
export const formats = style({
  position: 'sticky',
  top: -20,
  zIndex: 1,
  margin: '-20px -24px 12px',
  padding: '6px 16px',
  borderBottom: `1px solid ${Color['Border Subtle']}`,
  background: Color['Background Base'],
});

export const keptSelection = 'file-preview-ghost-selection';
// A highlight paints a range without touching the DOM, so the nodes of the editor stay as they
// are.
globalStyle(`::highlight(${keptSelection})`, { backgroundColor: Color['Selection Surface'] });

// Its changes

export const versions = style({
  ...tabularFigures,
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  flexShrink: 0,
  minHeight: 40,
  padding: '0 12px',
  borderBottom: `1px solid ${Color['Border Subtle']}`,
});

export const separator = style({
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
});

export const changes = style({
  flex: 1,
  minHeight: 0,
  overflowY: 'auto',
  padding: '8px 0 24px',
  ':focus-visible': insetFocusRing,
});

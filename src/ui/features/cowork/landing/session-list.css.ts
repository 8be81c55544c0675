/*
 * Styles two forms of the session list: roomy rows of at least 52px, and compact ones of 32px. In
 * both, the actions are hidden by opacity alone, so they keep their room and can still take the
 * focus, which reveals them through `:focus-within`. In a roomy row they also lie a layer higher,
 * since the row's button covers it.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';
import { rowTarget } from '#ui/design/tokens/row-target.ts';
import { cutText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius, Type } = designTokens;

export const list = style({ margin: 0, padding: 0, listStyle: 'none' });

/**
 * The negative margin and the equal padding cancel out: the text lines up with the heading, while
 * the background reaches 12px further on both sides. `:has` is needed because aria-current sits on
 * the button inside.
 */
export const row = style({
  position: 'relative',
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  minHeight: 52,
  margin: '0 -12px',
  padding: '0 12px',
  borderRadius: Radius.Large,
  selectors: {
    '&:hover': { background: Color['Opacity Surface'] },
    '&:has([aria-current])': { background: Color['Opacity Surface - State 1'] },
  },
});

/** The whole row is the button. */
export const open = style({ ...rowTarget, textAlign: 'start' });

/**
 * A span is inline by default; as a block it gets a line of its own.
 */
export const title = style({
  ...cutText,
  display: 'block',
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Text Medium'],
});

export const meta = style({
  ...tabularFigures,
  display: 'flex',
  alignItems: 'center',
  gap: 5,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Label Medium'],
});

/**
 * Keeps its size when the text beside it runs out of room.
 */
export const clock = style({ flexShrink: 0 });

export const metaText = style(cutText);

/** A row where there is little room. */
export const compactItem = style({ display: 'flex', alignItems: 'center' });

/** Above the button of the row. */
export const actions = style({
  position: 'relative',
  zIndex: 1,
  display: 'flex',
  opacity: 0,
  selectors: {
    [`${row}:hover &, ${row}:focus-within &, &:has([aria-expanded="true"])`]: { opacity: 1 },
    [`${compactItem}:hover &, ${compactItem}:focus-within &`]: { opacity: 1 },
  },
});

// Beside an open session

export const compactRow = style({
  ...tabularFigures,
  display: 'flex',
  minWidth: 0,
  alignItems: 'center',
  gap: 8,
  boxSizing: 'border-box',
  width: '100%',
  height: 32,
  padding: '0 8px',
  borderRadius: Radius.Small,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  textAlign: 'start',
  selectors: {
    '&:hover': { background: Color['Opacity Surface'] },
    '&[aria-current]': {
      background: Color['Opacity Surface - State 1'],
      fontWeight: Type.Weight.Strong,
    },
    '&:focus-visible': insetFocusRing,
  },
});

/**
 * Takes the room that is left, which pushes the time or badge to the end of the row.
 */
export const compactTitle = style({ ...cutText, flex: 1 });

/**
 * Sets the weight again, as it would otherwise inherit the strong one of the current row.
 */
export const compactTime = style({
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  fontWeight: Type.Weight.Base,
});

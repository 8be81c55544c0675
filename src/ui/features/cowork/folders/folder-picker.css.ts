/*
 * Styles the folder dialog as a column of head, scrolling body, notice and foot, and the tree
 * inside the body. In the tree, `node` carries the ARIA state and `row` carries the paint, so the
 * selectors of `row` look up to the node and the tree around it. Focus stays on the tree element,
 * and the ring is drawn on a row in its place.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';
import { cutText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius, Type } = designTokens;

export const picker = style({ display: 'flex', flexDirection: 'column' });

export const head = style({ padding: '16px 20px 14px' });

/**
 * The height of one line is kept while nothing is chosen and the element is empty, so the first
 * choice doesn't push the tree down.
 */
export const selected = style({
  ...cutText,
  minHeight: Type.Lineheight['Text Small'],
  marginTop: 2,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

export const path = style({ color: Color['Text Base'] });

/** As high with few folders as with many. */
export const body = style({
  display: 'flex',
  flexDirection: 'column',
  flex: '0 1 320px',
  minHeight: 96,
  overflowY: 'auto',
  padding: '8px 12px',
  borderBlock: `1px solid ${Color['Border Subtle']}`,
});

export const waiting = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 8,
  flex: 1,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
});

/**
 * The later object wins over `waiting` in colour and size; the centring is kept.
 */
export const failure = style([
  waiting,
  { color: Color['Alert Base'], fontSize: Type.Size['Text Medium'] },
]);

// The tree

export const tree = style({ outline: 'none' });

export const node = style({ outline: 'none' });

/**
 * The child combinators matter: a node also encloses the nodes of its subfolders, and without them
 * a chosen folder would colour the rows below it too. With nothing chosen, the focus ring falls on
 * the first row.
 */
export const row = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  height: 32,
  paddingInlineEnd: 8,
  borderRadius: Radius.Small,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  cursor: 'default',
  selectors: {
    '&:hover': { background: Color['Opacity Surface'] },
    [`${node}[aria-selected="true"] > &`]: {
      background: Color['Selection Surface'],
      color: Color['Selection On Surface'],
      fontWeight: Type.Weight.Strong,
    },
    [`${tree}:focus-visible ${node}[aria-selected="true"] > &`]: insetFocusRing,
    [`${tree}:focus-visible:not(:has([aria-selected="true"])) > ${node}:first-child > &`]:
      insetFocusRing,
  },
});

/**
 * The width is held even without an arrow in it, so the icons of folders on one level line up.
 */
export const chevron = style({
  display: 'flex',
  flexShrink: 0,
  width: 16,
  opacity: 0.7,
});

/**
 * Takes the free width, which puts the mark at the end of the row.
 */
export const name = style({ ...cutText, flex: 1 });

export const mark = style({ display: 'flex', opacity: 0.7 });

/** Where folders will be, or why there are none. */
export const note = style({
  display: 'flex',
  alignItems: 'center',
  height: 32,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  selectors: { '&[role="alert"]': { color: Color['Alert Base'] } },
});

// Below it

/** Nothing moves when there is something to tell. */
export const notice = style({ minHeight: 20, padding: '14px 20px 0' });

export const warning = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  overflowWrap: 'anywhere',
});

export const warningSign = style({ flexShrink: 0, color: Color['Warning Base'] });

export const foot = style({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  gap: 8,
  padding: '14px 20px 20px',
});

export const newFolder = style({ marginInlineStart: -8 });

/**
 * Takes up the free space between the buttons before it and those after it.
 */
export const spring = style({ flex: 1 });

/*
 * Styles a card of fixed width with a clickable head, a quoted passage and a row for paging. The
 * texts in the head are cut to one line each, while the passage wraps and makes the card taller.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color, Radius, Type } = designTokens;

/**
 * The padding counts within the 320 pixels, which leaves 292 for the content.
 */
export const card = style({ boxSizing: 'border-box', width: 320, padding: '12px 14px' });

export const head = style({
  display: 'flex',
  alignItems: 'center',
  gap: 10,
  width: '100%',
  borderRadius: Radius.Small,
  cursor: 'pointer',
  selectors: { '&:focus-visible': focusRing },
});

/**
 * Without the zero minimum, a flex item stays as wide as its longest line, and the ellipsis inside
 * would not appear.
 */
export const texts = style({ display: 'flex', flexDirection: 'column', minWidth: 0 });

const line = { overflow: 'hidden', textOverflow: 'ellipsis', whiteSpace: 'nowrap' } as const;

/**
 * The underline follows the hover of the whole head, so pointing at the icon also marks the name.
 */
export const name = style({
  ...line,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Label Medium'],
  selectors: { [`${head}:hover &`]: { textDecoration: 'underline' } },
});

export const facts = style({
  ...line,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  lineHeight: Type.Lineheight['Label XSmall'],
});

/**
 * Line breaks in the text are kept, while runs of spaces collapse. Long addresses may break at any
 * letter instead of leaving the card.
 */
export const passage = style({
  margin: '10px 0 0',
  paddingInlineStart: 10,
  borderInlineStart: `2px solid ${Color['Border Base']}`,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  overflowWrap: 'anywhere',
  whiteSpace: 'pre-line',
});

export const pager = style({
  display: 'flex',
  alignItems: 'center',
  margin: '6px -6px -4px 0',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  fontVariantNumeric: 'tabular-nums',
});

/**
 * Takes the free width, which pushes the buttons to the end of the row.
 */
export const count = style({ flex: 1 });

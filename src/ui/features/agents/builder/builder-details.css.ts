/*
 * Lays out the panel with an agent's details: a head with icon and texts, then sections in a
 * scrolling column. Raised surfaces share `sheet`, texts changed in place share `editable`, and
 * the rows for sources share the plain object `sourceRow`. A change to one of these shows in each
 * style built on it.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';
import { cutText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius, Type } = designTokens;

/**
 * A flex item doesn't shrink below its content by default. `minHeight: 0` allows it, so that the
 * column scrolls instead of growing past its parent.
 */
export const details = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 20,
  flex: 1,
  minHeight: 0,
  padding: '4px 28px 24px',
  overflowY: 'auto',
});

export const head = style({ display: 'flex', alignItems: 'center', gap: 6 });

/**
 * `minWidth: 0` lets long texts become narrower than their content beside the icon.
 */
export const texts = style({ flex: 1, minWidth: 0 });

const editable = style({ selectors: { '&:focus-visible': focusRing } });

export const title = style([
  editable,
  {
    color: Color['Text Base'],
    fontSize: 18,
    fontWeight: Type.Weight.Strong,
    letterSpacing: '-0.01em',
  },
]);

export const summary = style([
  editable,
  { color: Color['Text Subtle'], fontSize: Type.Size['Text Medium'] },
]);

export const section = style({ display: 'flex', flexDirection: 'column', gap: 6 });

export const label = style({ display: 'flex', alignItems: 'center', gap: 8, minHeight: 28 });

export const name = style({
  flex: 1,
  margin: 0,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Strong,
});

export const quiet = style({ color: Color['Text Subtle'], fontSize: Type.Size['Text Small'] });

export const count = style({
  ...tabularFigures,
  marginInlineStart: 8,
  color: Color['Text Subtle'],
  fontWeight: Type.Weight.Base,
});

/**
 * The outline is a shadow, which takes up no room in the layout as a border would.
 */
export const sheet = style({
  borderRadius: Radius.XLarge,
  backgroundColor: Color['Background Raised'],
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}`,
});

/**
 * Rows reach the edge, so `overflow` cuts them off at the rounded corners.
 */
export const changes = style([sheet, { padding: '6px 0', overflow: 'hidden' }]);

export const instructions = style([
  sheet,
  editable,
  { padding: '10px 14px', fontSize: Type.Size['Text Small'], lineHeight: '20px' },
]);

export const diffMessage = style([
  sheet,
  { padding: 14, color: Color['Text Subtle'], fontSize: Type.Size['Text Small'] },
]);

/**
 * With `border-box` the 22 pixels of side padding count within the full width; otherwise the row
 * would stick out by that much.
 */
const sourceRow = {
  display: 'flex',
  alignItems: 'center',
  gap: 10,
  boxSizing: 'border-box',
  width: '100%',
  minHeight: 40,
  padding: '0 8px 0 14px',
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
} as const;

export const source = style({ ...sourceRow, borderBottom: `1px solid ${Color['Border Subtle']}` });

export const sourceTitle = style({ ...cutText });

/**
 * Takes the space that the title leaves, but keeps 40 pixels when the title is long.
 */
export const sourcePlace = style({
  ...cutText,
  flex: 1,
  minWidth: 40,
  color: Color['Text Subtle'],
});

export const addSource = style({
  ...sourceRow,
  borderRadius: Radius.XLarge,
  selectors: {
    '&:hover': { backgroundColor: Color['Opacity Surface'] },
    '&:focus-visible': focusRing,
  },
});

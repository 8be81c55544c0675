/*
 * Lays out two things: a scrolling list of transcript matches and a thumbnail with its caption.
 * `picture` is the positioned frame of a thumbnail. `image` and `count` are absolutely placed
 * against it, so they have to be rendered inside it, and its hidden overflow cuts them to the
 * rounded corners.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';
import { dimmedInDark } from '#ui/design/tokens/surfaces.ts';

const { Color, Radius, Type } = designTokens;

/**
 * Beyond 320px this element itself scrolls, so a scroll listener for the list belongs on it and
 * not on a parent.
 */
export const matches = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 4,
  maxHeight: 320,
  overflowY: 'auto',
});

export const matchesHead = style({
  display: 'flex',
  flexDirection: 'column',
  maxWidth: 287,
  padding: '4px 8px 8px',
  textAlign: 'start',
});

export const line = style({
  display: 'flex',
  alignItems: 'center',
  gap: 6,
  fontVariantNumeric: 'tabular-nums',
});

export const match = style({
  display: 'block',
  padding: 8,
  borderRadius: Radius.Small,
  textAlign: 'start',
  ':hover': { background: Color['Opacity Surface'] },
});

export const card = style({
  display: 'block',
  minWidth: 0,
  borderRadius: Radius.Medium,
  textAlign: 'start',
  ':focus-visible': focusRing,
});

export const figure = style({ margin: 0 });

export const picture = style({
  position: 'relative',
  display: 'block',
  height: 96,
  overflow: 'hidden',
  borderRadius: Radius.Medium,
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}`,
});

export const placeholder = style({ width: '100%', height: '100%' });

/**
 * The spread comes first so that the properties below win over equal ones from `dimmedInDark`; a
 * `selectors` key in it would be replaced whole, not merged. With `data-is-shown` at "false" the
 * image is transparent but still mounted, so it can load and then fade in.
 */
export const image = style({
  ...dimmedInDark,
  position: 'absolute',
  inset: 0,
  width: '100%',
  height: '100%',
  objectFit: 'cover',
  transition: 'opacity 100ms',
  selectors: { '&[data-is-shown=false]': { opacity: 0 } },
});

export const count = style({
  position: 'absolute',
  right: 6,
  bottom: 6,
  padding: '2px 8px',
  borderRadius: Radius.Circular,
  background: Color['Background Raised'],
  color: Color['Text Base'],
  fontFamily: Type.Family.Text,
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Strong,
});

export const caption = style({
  marginTop: 6,
  overflow: 'hidden',
  color: Color['Text Base'],
  fontFamily: Type.Family.Text,
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Label Small'],
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
});

/**
 * As high as `picture`, so one can take the other's place without moving what is below.
 */
export const missing = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  height: 96,
  borderRadius: Radius.Medium,
  background: Color['Opacity Surface'],
});

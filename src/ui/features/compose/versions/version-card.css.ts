/*
 * Lays out a version as a card of full width, in which the texts take the free room and the state
 * label keeps its size. The label is transparent until the card around it is hovered, focused or
 * current, so its selectors contain the class name of card, which has to be declared before it.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color, Radius, Type } = designTokens;

export const card = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  width: '100%',
  boxSizing: 'border-box',
  padding: '8px 12px',
  borderRadius: Radius.Large,
  boxShadow: `inset 0 0 0 1px ${Color['Border Subtle']}`,
  color: Color['Text Base'],
  textAlign: 'start',
  cursor: 'pointer',
  selectors: {
    '&:hover': { background: Color['Opacity Surface'] },
    '&[aria-current="true"]': { boxShadow: `inset 0 0 0 1px ${Color['Selection Base']}` },
    '&:focus-visible': focusRing,
  },
});

/**
 * Without minWidth: 0 a flex item gets no narrower than its content, and the unwrapped line in it
 * would widen the card instead of ending in an ellipsis.
 */
export const texts = style({ display: 'flex', flexDirection: 'column', flex: 1, minWidth: 0 });

export const name = style({
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

export const about = style({
  overflow: 'hidden',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  lineHeight: Type.Lineheight['Text XSmall'],
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
});

/** What a press does shows where the user is; that a version is shown, always. */
export const state = style({
  flexShrink: 0,
  fontSize: Type.Size['Text XSmall'],
  fontWeight: Type.Weight.Strong,
  opacity: 0,
  selectors: {
    [`:is(${card}:hover, ${card}:focus-visible, ${card}[aria-current="true"]) &`]: { opacity: 1 },
    [`${card}[aria-current="true"] &`]: { color: Color['Primary Base'] },
  },
});

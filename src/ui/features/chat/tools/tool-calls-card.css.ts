/*
 * Styles the card of pending tool calls: a list of calls, each with a headline and the affected
 * paths, and a foot with the buttons. Kinds of change are told apart by a data attribute on the
 * path's row, which the markup has to set.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type } = designTokens;

export const card = style({
  borderRadius: Radius.XLarge,
  boxShadow: `inset 0 0 0 1px ${Color['Border Subtle']}`,
});

/**
 * Margin, padding and list style replace the browser's defaults for lists, as the calls stand in a
 * `ul`.
 */
export const calls = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 12,
  margin: 0,
  padding: '14px 16px',
  listStyle: 'none',
});

export const call = style({ display: 'flex', flexDirection: 'column', gap: 2 });

export const head = style({
  display: 'flex',
  justifyContent: 'space-between',
  gap: 12,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Text Medium'],
});

export const path = style({
  display: 'flex',
  alignItems: 'center',
  gap: 6,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  overflowWrap: 'anywhere',
  selectors: {
    // What is deleted must not be overlooked among what is only moved.
    '&[data-kind="delete"]': { color: Color['Alert Base'] },
  },
});

/** What happens to the path beside it. */
export const kind = style({ flexShrink: 0, fontWeight: Type.Weight.Strong });

/**
 * Wraps, so the hint moves below the buttons in a narrow pane.
 */
export const foot = style({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  gap: 8,
  padding: '0 16px 14px',
});

/**
 * Sets the weight itself because inside the headline it would inherit the strong one.
 */
export const hint = style({
  marginInlineStart: 4,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Base,
});

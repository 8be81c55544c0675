/*
 * Styles for the chat of a session: its footer and notices, and the states in which there are no
 * messages to show.
 */
import { globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const foot = style({ display: 'flex', flexDirection: 'column', gap: 8 });

/** Steps back while the agent waits for an answer to something else. */
export const prompt = style({ minWidth: 0 });
// Needs globalStyle, because a selector inside style() has to target the element of the class
// itself, and this one targets its child.
globalStyle(`${prompt}[data-is-behind="true"] > div`, {
  borderColor: Color['Border Subtle'],
  boxShadow: 'none',
});

export const notice = style({
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  textAlign: 'center',
});

/**
 * The class of this colour comes after the one of `notice` in the stylesheet and so wins over its
 * subtle colour.
 */
export const failure = style([notice, { color: Color['Alert Base'] }]);

/** In place of the whole chat. */
export const message = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 12,
  flex: 1,
  padding: 24,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  textAlign: 'center',
});

export const starting = style({
  display: 'flex',
  alignItems: 'center',
  gap: 6,
  color: Color['Text Subtle'],
});

/** Nothing was said yet. */
export const empty = style([message, { minHeight: 200 }]);

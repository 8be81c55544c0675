import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const title = style({
  display: 'flex',
  margin: '6px 0 0',
  color: Color['Text Base'],
  fontSize: Type.Size['Title Large'],
  fontWeight: Type.Weight.Strong,
  letterSpacing: '-0.012em',
  whiteSpace: 'pre-line',
  lineHeight: Type.Lineheight['Title Large'],
  selectors: { '&[data-is-empty]': { color: Color['Disabled On Surface'] } },
});

/** Longer ones than our field takes come from other clients. The stack is to be in view all the same. */
export const name = style({
  display: '-webkit-box',
  overflow: 'hidden',
  overflowWrap: 'anywhere',
  WebkitBoxOrient: 'vertical',
  WebkitLineClamp: 6,
});

export const archived = style({ margin: '6px 0 4px' });

export const description = style({
  display: 'flex',
  alignItems: 'end',
  gap: 10,
  maxWidth: 660,
  margin: '2px 0 0',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Text Medium'],
  whiteSpace: 'pre-line',
  textWrap: 'pretty',
});

/** The tools show while somebody is at the header. */
export const tools = style({
  display: 'inline-flex',
  flexShrink: 0,
  gap: 2,
  marginBlock: -1,
  opacity: 0,
  selectors: {
    'header:hover &, header:focus-within &': { opacity: 1 },
    // What they have opened has the keyboard.
    '&:has([aria-expanded="true"])': { opacity: 1 },
  },
});

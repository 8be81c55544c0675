/*
 * Styles the landing page: a scrolling page around a centred column, with a title, a place for
 * suggestions, a heading for the sessions and placeholder rows.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

/** Scrolls by itself: its width stays the same, however many sessions there are. */
export const page = style({
  boxSizing: 'border-box',
  height: '100%',
  overflowY: 'auto',
  scrollbarGutter: 'stable both-edges',
  padding: '60px 24px 32px',
  '@media': { '(width < 560px)': { padding: '24px 12px' } },
});

/**
 * Fills the page between its paddings until it is 704px wide, then stays centred.
 */
export const column = style({ width: '100%', maxWidth: 704, marginInline: 'auto' });

export const title = style({
  margin: '0 0 16px',
  color: Color['Text Base'],
  fontSize: Type.Size['Title Large'],
  fontWeight: Type.Weight.Strong,
  letterSpacing: '-0.015em',
  lineHeight: Type.Lineheight['Title Large'],
});

/** Keeps its place while they are on their way. */
export const ideas = style({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  gap: 8,
  minHeight: 32,
  marginTop: 12,
});

export const listTitle = style({
  display: 'flex',
  alignItems: 'center',
  height: 28,
  margin: '28px 0 4px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Strong,
});

/**
 * As high as the least height of a row in the session list, so that the page moves little when
 * sessions replace the placeholders.
 */
export const waitingRow = style({
  display: 'flex',
  flexDirection: 'column',
  justifyContent: 'center',
  gap: 8,
  height: 52,
});

/*
 * Styles one row of the calendar: the row with the bar at its side, the button that unfolds it,
 * its texts, its buttons and the part that unfolds. The row takes its look from its data-selected
 * attribute and from the focus of the summary button in it, so summary has to be declared before
 * the selector of event can name it.
 */
import { keyframes, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';
import { cutText, detailText, nameText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius } = designTokens;

/** Unfolds the row, which shows the focus for it. */
export const summary = style({
  display: 'grid',
  gap: 2,
  minWidth: 0,
  textAlign: 'start',
  cursor: 'inherit',
  selectors: { '&:focus-visible': { outline: 'none' } },
});

/** The bar at its side stands where the texts of the page begin. */
export const event = style({
  position: 'relative',
  display: 'grid',
  gap: 2,
  margin: '0 -8px',
  padding: '8px 10px 8px 20px',
  borderRadius: Radius.Medium,
  cursor: 'pointer',
  selectors: {
    '&:hover, &[data-selected]': { background: Color['Opacity Surface'] },
    '&::before': {
      content: '""',
      position: 'absolute',
      left: 8,
      top: 10,
      bottom: 10,
      width: 3,
      borderRadius: 2,
      background: Color['Border Base'],
    },
    '&[data-selected]::before': { background: Color['Selection Base'] },
    [`&:has(> ${summary}:focus-visible)`]: insetFocusRing,
  },
});

/**
 * Breaks even inside a long word, so a title without spaces can't run out of the row.
 */
export const wholeTitle = style({ ...nameText, overflowWrap: 'anywhere' });
export const title = style({ ...nameText, ...cutText });
export const time = style({ ...detailText, ...tabularFigures });

/**
 * An expanded event with nothing to join or prepare leaves this empty. Hiding it then also drops
 * its margin.
 */
export const buttons = style({
  display: 'flex',
  flexWrap: 'wrap',
  gap: 8,
  marginTop: 6,
  selectors: { '&:empty': { display: 'none' } },
});

/**
 * The automatic margin takes up the free space, which pushes the faces to the far end.
 */
export const faces = style({ marginInlineStart: 'auto' });

/**
 * Only the start is given: the browser animates from it to the element's own opacity and position.
 */
const unfold = keyframes({ from: { opacity: 0, transform: 'translateY(-4px)' } });

/**
 * Users who ask for reduced motion get the content at once, without the animation.
 */
export const unfolds = style({
  minWidth: 0,
  '@media': {
    '(prefers-reduced-motion: no-preference)': { animation: `${unfold} 150ms ease-out` },
  },
});

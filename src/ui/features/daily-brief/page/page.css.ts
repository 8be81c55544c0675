/*
 * Styles for the parts of the brief's page, mostly flex boxes with fixed gaps. The sideways row of
 * cards is the involved part: its data attributes, set by the component, choose the mask that
 * fades its edges and the width of its cards.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { detailText } from '#ui/design/tokens/row-texts.ts';
import { cardHeight } from '../views/views.css.ts';

const { Color, Radius } = designTokens;

/**
 * The gap alone separates the blocks, so a block that renders nothing leaves no hole.
 */
export const page = style({ display: 'flex', flexDirection: 'column', gap: 20 });

export const greeting = style({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  justifyContent: 'space-between',
  gap: '12px 24px',
});

/**
 * Asks for 240 pixels and takes what is left over. When that and the weather don't fit beside each
 * other, the header wraps.
 */
export const greetingTexts = style({
  display: 'flex',
  flexDirection: 'column',
  flex: '1 1 240px',
  minWidth: 0,
});

export const tools = style({ display: 'flex', alignItems: 'center', gap: 4, minHeight: 32 });

/**
 * Takes all free width, which pushes the buttons to the far end. The zero minimum lets it become
 * narrower than its text.
 */
export const updated = style([
  detailText,
  { display: 'flex', alignItems: 'center', gap: 8, flex: 1, minWidth: 0 },
]);

export const failure = style({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  gap: 12,
  padding: '8px 8px 8px 16px',
  border: `1px solid ${Color['Border Subtle']}`,
  borderRadius: Radius.Large,
});

/**
 * Margin, padding and bullets are the browser's defaults for a list, taken away here.
 */
export const list = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 16,
  margin: 0,
  padding: 0,
  listStyle: 'none',
});

export const highlightsHead = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'space-between',
  marginBottom: 8,
});

/** Fades where there is more. */
export const highlights = style({
  display: 'flex',
  gap: 12,
  // Room for focus rings, which moves no card.
  margin: '0 -2px',
  // The controls on the lower edge of the cards reach below them.
  padding: '2px 2px 18px',
  overflowX: 'auto',
  listStyle: 'none',
  scrollSnapType: 'x proximity',
  scrollPaddingInline: 2,
  scrollbarWidth: 'none',
  selectors: {
    '&[data-more="end"]': { maskImage: fade('transparent 0, black 0') },
    '&[data-more="start"]': {
      maskImage: 'linear-gradient(to right, transparent 0, black 32px)',
    },
    '&[data-more="both"]': { maskImage: fade('transparent 0, black 32px') },
  },
});

/**
 * Makes the last 32 pixels fade out; start describes the left edge. With "transparent 0, black 0"
 * both stops fall on the same point, so the left edge stays solid: a row of 800 pixels is opaque
 * up to 768. It must remain a function declaration, since the styles above call it before this
 * line is reached.
 */
function fade(start: string): string {
  return `linear-gradient(to right, ${start}, black calc(100% - 32px), transparent)`;
}

/**
 * Without flexShrink 0 the cards would be squeezed into the row instead of overflowing it. The
 * attribute selector is more specific than the plain class, so 260 wins over 300.
 */
export const highlight = style({
  flexShrink: 0,
  width: 300,
  height: cardHeight,
  scrollSnapAlign: 'start',
  selectors: {
    '&[data-layout="metric"], &[data-layout="compact"]': { width: 260 },
  },
});

/**
 * Repeats the page's gap of 20, so the placeholders keep the same rhythm as the blocks around
 * them.
 */
export const skeleton = style({ display: 'flex', flexDirection: 'column', gap: 20 });
export const skeletonSection = style({ display: 'flex', flexDirection: 'column', gap: 10 });
export const skeletonRow = style({ display: 'flex', alignItems: 'center', gap: 8 });

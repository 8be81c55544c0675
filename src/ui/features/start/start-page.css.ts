import { keyframes, style } from '@vanilla-extract/css';

export const page = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 24,
  boxSizing: 'border-box',
  maxWidth: 896,
  minHeight: '100%',
  margin: '0 auto',
  padding: '40px 32px 32px',
  '@media': { '(width < 560px)': { padding: '24px 16px' } },
});

const appears = keyframes({ from: { opacity: 0 } });

/** While the page builds itself up, after the greeting. It keeps the keyboard, and shows what is typed… */
export const omnibox = style({
  selectors: { '[data-entrance="greeting"] &:not(:has([data-open="true"]))': { opacity: 0 } },
});

/** … and after the omnibox. */
export const later = style({
  selectors: {
    '[data-entrance="greeting"] &, [data-entrance="omnibox"] &': { visibility: 'hidden' },
    '[data-entrance="contents"] &': { animation: `${appears} 200ms ease-out` },
  },
});

/** Reaches down to what floats over the lower edge of the page. */
export const contents = style([
  later,
  { flex: '1 0 auto', display: 'flex', flexDirection: 'column', gap: 24 },
]);

export const stacks = style({ display: 'flex', flexDirection: 'column', gap: 12, marginTop: 4 });

export const stacksHeader = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'space-between',
  minHeight: 32,
});

/** Keeps the page from jumping. */
export const stacksToCome = style({ minHeight: 1000 });

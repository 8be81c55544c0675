import { keyframes, style } from '@vanilla-extract/css';

export const page = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 24,
  boxSizing: 'border-box',
  minHeight: '100%',
  padding: '40px 0 32px',
  '@media': { '(width < 560px)': { padding: '24px 0 16px' } },
});

/** Reaches down to what floats over the lower edge of the page. */
export const columns = style({ flex: '1 0 auto', boxSizing: 'border-box' });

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

export const contents = style([later, { display: 'flex', flexDirection: 'column', gap: 24 }]);

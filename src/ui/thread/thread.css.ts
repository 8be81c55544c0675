import { style } from '@vanilla-extract/css';

export const thread = style({
  position: 'relative',
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  minWidth: 0,
  minHeight: 0,
});

export const scroller = style({
  flex: 1,
  minHeight: 0,
  overflowY: 'auto',
  // The messages stand above the field, with a scroll bar or without.
  scrollbarGutter: 'stable both-edges',
  selectors: {
    // Only where it is asked for, as the browser takes twice as long to open a long chat in such a container.
    '&[data-is-measured="true"]': { containerType: 'inline-size' },
  },
});

const column = {
  boxSizing: 'border-box',
  width: '100%',
  maxWidth: 704 + 48,
  marginInline: 'auto',
  paddingInline: 'clamp(16px, calc((100% - 552px) / 2), 24px)',
} as const;

export const content = style({
  ...column,
  // The same edges as below, though the scroll bar and its counterpart take 10 pixels each.
  paddingInline:
    'max(clamp(6px, calc((100% - 552px) / 2), 14px), min(calc((100% - 704px) / 2), 24px))',
  display: 'flex',
  flexDirection: 'column',
  gap: 24,
  minHeight: '100%',
  paddingBlock: '8px 20px',
  selectors: { '[data-is-at-top="true"] > &': { paddingTop: 20 } },
});

/** Takes no room of its own. */
export const start = style({ marginBottom: -24 });

export const foot = style({
  ...column,
  position: 'relative',
  flexShrink: 0,
  paddingBottom: 20,
});

/** As much as above the field. With the first question the field slides down; it doesn't slide up. */
export const offers = style({
  ...column,
  flex: '0 0 0px',
  minHeight: 0,
  overflow: 'hidden',
  selectors: { '&:not(:empty)': { flexGrow: 1.2 } },
  '@media': {
    '(prefers-reduced-motion: no-preference)': {
      selectors: { '&:empty': { transition: 'flex-grow 200ms cubic-bezier(0.2, 0, 0, 1)' } },
    },
  },
});

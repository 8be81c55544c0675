import { style } from '@vanilla-extract/css';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';

export const view = style({
  position: 'relative',
  display: 'flex',
  flex: 1,
  width: '100%',
  minHeight: 0,
});

export const viewport = style({
  boxSizing: 'border-box',
  display: 'flex',
  flex: 1,
  minWidth: 0,
  overflow: 'auto',
  padding: '24px 24px 96px',
  // As for the pages of documents.
  willChange: 'scroll-position',
  ':focus-visible': insetFocusRing,
});

/** In the middle, and all of it can be reached when it is larger than its room. */
export const sizer = style({
  position: 'relative',
  flexShrink: 0,
  margin: 'auto',
  selectors: { '&[data-is-unknown]': { visibility: 'hidden' } },
});

export const picture = style({
  position: 'absolute',
  inset: 0,
  display: 'block',
  width: '100%',
  height: '100%',
  selectors: {
    '&[data-is-hidden]': { visibility: 'hidden' },
    // Drawings and logos are black or white on nothing: both can be seen on this, in light and dark windows.
    '&[data-is-loaded]': {
      background: 'repeating-conic-gradient(#cacaca 0 25%, #c0c0c0 0 50%) 0 0 / 16px 16px',
    },
  },
});

export const spinner = style({
  position: 'absolute',
  inset: 0,
  display: 'flex',
  pointerEvents: 'none',
});

export const overlay = style({ position: 'absolute', inset: 0, pointerEvents: 'none' });

export const wholePicture = style({ width: '100%', height: '100%', objectFit: 'contain' });

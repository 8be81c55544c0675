import { globalStyle, style } from '@vanilla-extract/css';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';
import { paperSurface } from '#ui/design/tokens/surfaces.ts';

export const frame = style({
  flex: 1,
  minHeight: 0,
  border: 0,
  // Pages that name no colours expect black on white.
  colorScheme: 'light',
  background: '#fff',
});

export const scroller = style({
  flex: 1,
  minHeight: 0,
  overflow: 'auto',
  background: paperSurface,
  ':focus-visible': insetFocusRing,
});

export const paper = style({
  boxSizing: 'border-box',
  minWidth: '100%',
  width: 'fit-content',
  padding: 32,
});

/** Tables are as wide as their values, which mustn't break off: only long texts have several lines. */
export const sheet = style([paper, { width: 'max-content' }]);
globalStyle(`${sheet} :is(td, th)`, { maxWidth: 360 });

// Hebrew and Arabic may stand beside English.
globalStyle(`${paper} :is(p, h1, h2, h3, h4, h5, h6, li, td, th)`, { unicodeBidi: 'plaintext' });

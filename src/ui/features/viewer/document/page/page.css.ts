import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color } = designTokens;

/** Paper. Until its picture is there it has the colour of the surface, so that nothing flashes in the dark. */
export const page = style({
  position: 'absolute',
  isolation: 'isolate',
  display: 'flex',
  contain: 'strict',
  backgroundColor: Color['Background Raised'],
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}`,
});

const layer = style({ position: 'absolute', inset: 0, width: '100%', height: '100%' });

export const picture = style([layer, { userSelect: 'none' }]);

/** The words lie unseen over those of the picture. */
export const text = style([
  layer,
  {
    cursor: 'text',
    overflow: 'hidden',
    fill: 'transparent',
    fontVariantLigatures: 'none',
    whiteSpace: 'pre',
    userSelect: 'text',
    // What lies on paper is as bright in the dark.
    '::selection': { backgroundColor: 'rgb(0 96 223 / 0.3)' },
    selectors: { '&[data-has-hits]': { mixBlendMode: 'multiply' } },
  },
]);

export const hit = style({
  fill: Color['Identity Yellow'],
  selectors: { '&[data-current]': { fill: Color['Identity Green'] } },
});

export const links = style([layer, { pointerEvents: 'none' }]);

export const link = style({
  position: 'absolute',
  pointerEvents: 'auto',
  borderRadius: 2,
  ':focus-visible': focusRing,
  ':hover': { backgroundColor: 'rgb(0 96 223 / 0.1)' },
});

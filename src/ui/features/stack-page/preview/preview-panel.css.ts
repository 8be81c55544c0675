import { globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

/** Pixels that the items keep beside a file. */
const itemsWidth = 320;
/** Pixels that a file needs at least: where there is less, it lies over the items. */
const leastWidth = 560;

export const panel = style({
  display: 'flex',
  flexDirection: 'column',
  flexShrink: 0,
  boxSizing: 'border-box',
  width: `calc(100% - ${itemsWidth}px)`,
  minHeight: 0,
  borderInlineStart: `1px solid ${designTokens.Color['Border Subtle']}`,
  background: designTokens.Color['Background Base'],
  '@container': {
    [`stack-page (max-width: ${itemsWidth + leastWidth - 1}px)`]: {
      position: 'absolute',
      zIndex: 6,
      inset: 0,
      width: 'auto',
      border: 0,
    },
  },
});

// Chat and comments wait behind it, with what is written in them.
globalStyle(`${panel}${panel} ~ *`, { display: 'none' });

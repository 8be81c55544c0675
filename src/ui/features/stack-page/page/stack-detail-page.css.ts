import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

export const page = style({
  position: 'relative',
  display: 'flex',
  height: '100%',
  minHeight: 0,
  containerName: 'stack-page',
  containerType: 'inline-size',
});

export const main = style({
  position: 'relative',
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  minWidth: 0,
  containerType: 'inline-size',
});

export const scroller = style({
  flex: 1,
  minHeight: 0,
  overflow: 'hidden auto',
  overscrollBehavior: 'contain',
  // What shines through has to be painted again with each step of scrolling.
  background: designTokens.Color['Background Base'],
});

/** In a wide window what belongs together stays together. */
export const body = style({ padding: '0 max(20px, calc(50% - 560px)) 120px' });

/** Everything below the cover keeps this edge; the sketch of the sections has the room beside it. */
export const column = style({
  paddingInlineStart: 40,
  '@container': { '(max-width: 600px)': { paddingInlineStart: 28 } },
});

export const feedback = style({ position: 'absolute', zIndex: 4, insetInlineEnd: 20, bottom: 20 });

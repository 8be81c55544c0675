import { createVar, style } from '@vanilla-extract/css';
import { designTokens } from '../tokens/design-tokens.ts';
import { insetFocusRing } from '../tokens/focus-ring.ts';
import { selectionTint } from '../tokens/tints.ts';
import { choiceWithoutColors } from '../tokens/without-colors.ts';

const { Color, Radius } = designTokens;

export const scroller = style({
  height: '100%',
  overflowY: 'auto',
  overscrollBehavior: 'contain',
  // The list keeps what the user looks at in its place by itself.
  overflowAnchor: 'none',
});

/** As high as all rows together. */
export const track = style({ position: 'relative' });

export const row = style({
  position: 'absolute',
  insetInline: 0,
  boxSizing: 'border-box',
  borderRadius: Radius.Medium,
  outline: 'none',
  selectors: {
    '&[tabindex]:hover': { backgroundColor: Color['Opacity Surface'] },
    '&[aria-selected="true"]': { ...choiceWithoutColors, backgroundColor: selectionTint },
    // Neighbours join into one block.
    '&[data-joins-previous]': { borderStartStartRadius: 0, borderStartEndRadius: 0 },
    '&[data-joins-next]': { borderEndStartRadius: 0, borderEndEndRadius: 0 },
    '&[data-dragged]': { opacity: 0.4 },
    '&:focus-visible': insetFocusRing,
  },
});

export const dropLineTop = createVar();

/** Where the dragged rows would go. */
export const dropLine = style({
  position: 'absolute',
  zIndex: 1,
  insetInline: 0,
  top: dropLineTop,
  height: 2,
  marginTop: -1,
  borderRadius: 1,
  backgroundColor: Color['Selection Base'],
  pointerEvents: 'none',
});

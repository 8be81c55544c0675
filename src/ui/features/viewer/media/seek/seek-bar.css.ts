/*
 * Styles for the seek bar, the box above it and the marks over it. The bar comes first because the
 * track and the played part name its class in their selectors, to react when it is hovered or
 * focused. Loaded, played and range are layers on the track that share one base, while their
 * widths are set inline by the components. Hovering can also be imitated with the data-hovered
 * attribute.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';

const { Color, Radius, Type, Utilities } = designTokens;

/** Higher than what is seen of it, so that it's easy to hit. */
export const bar = style({
  position: 'relative',
  display: 'flex',
  alignItems: 'center',
  height: 20,
  borderRadius: Radius.XSmall,
  cursor: 'pointer',
  touchAction: 'none',
  ':focus-visible': focusRing,
});

/**
 * Grows from 4 to 6 pixels under the pointer. The bar has a fixed height of 20 and centres it, so
 * nothing around it moves.
 */
export const track = style({
  position: 'relative',
  width: '100%',
  height: 4,
  borderRadius: 3,
  background: Color['Opacity Surface - State 1'],
  selectors: { [`${bar}:hover &, ${bar}[data-hovered] &`]: { height: 6 } },
});

/**
 * Fills the height of the track and grows with it. It has no width of its own, so a layer stays
 * invisible until code sets one.
 */
const part = style({ position: 'absolute', insetBlock: 0, left: 0, borderRadius: 'inherit' });

export const loaded = style([part, { background: Color['Opacity Surface - State 2'] }]);

/**
 * The knob is 12 wide and hangs 6 over the right edge, so its centre marks the current time.
 */
export const played = style([
  part,
  {
    background: Color['Text Base'],
    '::after': {
      content: '""',
      position: 'absolute',
      top: '50%',
      right: -6,
      width: 12,
      height: 12,
      borderRadius: Radius.Circular,
      background: Color['Text Base'],
      opacity: 0,
      transform: 'translateY(-50%)',
    },
    selectors: {
      [`${bar}:hover &::after, ${bar}[data-hovered] &::after`]: { opacity: 1 },
      [`${bar}:focus-visible &::after`]: { opacity: 1 },
    },
  },
]);

/** The part that the file is about. */
export const range = style([part, { background: Color['Selection Base'], opacity: 0.5 }]);

/**
 * Placed from the bottom of the bar: 24 less the bar's height of 20 leaves a gap of 4. It lets the
 * pointer through, as it would otherwise get in the way of what lies beneath.
 */
export const box = style({
  position: 'absolute',
  bottom: 24,
  zIndex: 2,
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  gap: 4,
  pointerEvents: 'none',
});

export const frame = style({
  borderRadius: Radius.Small,
  backgroundRepeat: 'no-repeat',
  boxShadow: Utilities.Boxshadow.Floating,
});

export const waiting = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  width: '100%',
  height: 90,
  borderRadius: Radius.Small,
  background: Color['Background Raised'],
});

export const time = style({
  ...tabularFigures,
  padding: '2px 8px',
  borderRadius: Radius.Small,
  background: Color['Background Raised'],
  boxShadow: Utilities.Boxshadow.Floating,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
});

export const row = style({ position: 'relative' });

/** Over the bar, which keeps the pointer between them. */
export const markers = style({ position: 'absolute', inset: 0, pointerEvents: 'none' });

/**
 * Takes the pointer back, which the layer around it gives up. A plain mark is centred on its time;
 * a long one begins there and stays at least 6 wide, however short its segment.
 */
export const marker = style({
  position: 'absolute',
  top: '50%',
  width: 6,
  height: 12,
  borderRadius: 2,
  background: Color['Warning Base'],
  cursor: 'pointer',
  pointerEvents: 'auto',
  translate: '-50% -50%',
  ':focus-visible': focusRing,
  selectors: {
    '&[data-kind="comment"]': { background: Color['Selection Base'] },
    '&[data-long]': { minWidth: 6, translate: '0 -50%' },
  },
});

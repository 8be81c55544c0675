/*
 * Styles the calendar from its surface down to the single day. The sizes hang together: the fixed
 * width of the panel less its padding has to hold seven columns, and the labels of the weekdays
 * are as wide as the columns below them. The states of a day are variants that can be combined, so
 * their order decides what shows when several hold at once.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { insetFocusRing } from '../tokens/focus-ring.ts';
import { tabularFigures } from '../tokens/fonts.ts';

const { Color, Radius, Spacing, Type, Utilities } = designTokens;

/** Pixels. Seven of them fill the panel. */
const daySize = 32;

/**
 * A shadow takes no room, unlike a border, which would narrow the space for the days.
 */
const outline = `0 0 0 1px ${Color['Border Subtle']}`;

/**
 * The padding counts as part of the 256 pixels, which leaves 7 × 32 = 224 for a week. The outline
 * stays when the drop shadow is hidden.
 */
export const panel = recipe({
  base: {
    boxSizing: 'border-box',
    width: 256,
    padding: Spacing['16'],
    borderRadius: Radius.Large,
    backgroundColor: Color['Background Raised'],
    color: Color['Text Base'],
  },
  variants: {
    shouldHideDropShadow: {
      true: { boxShadow: outline },
      false: { boxShadow: `${outline}, ${Utilities.Boxshadow.Raised}` },
    },
  },
});

/**
 * As high as the button for the years, so the header keeps at least this height without it.
 */
export const header = style({
  display: 'flex',
  alignItems: 'center',
  minHeight: 24,
  marginBottom: Spacing['8'],
  paddingLeft: Spacing['8'],
});

/**
 * The free space of the header goes to the left of the buttons and pushes them to its end.
 */
export const monthButtons = style({ marginLeft: 'auto' });

/**
 * The list inside is transparent, and its own focus ring with it, so the ring is drawn around this
 * element instead.
 */
export const yearDropdown = style({
  display: 'inline-flex',
  flexShrink: 0,
  alignItems: 'center',
  justifyContent: 'center',
  width: 24,
  height: 24,
  marginLeft: Spacing['2'],
  borderRadius: Radius.XSmall,
  selectors: { '&:has(:focus-visible)': insetFocusRing },
});

/** Over the icon and not seen: the platform draws only its list. */
export const yearSelect = style({
  position: 'absolute',
  inset: 0,
  width: '100%',
  opacity: 0,
  cursor: 'pointer',
});

export const weekdays = style({ display: 'flex' });

/**
 * Has the width of a day, or the labels would drift away from their columns.
 */
export const weekday = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  width: daySize,
  height: daySize,
});

/**
 * A gap between the rows but none between the columns: the days of a selection touch and read as
 * one band in each week.
 */
export const grid = style({
  display: 'grid',
  gridTemplateColumns: 'repeat(7, 1fr)',
  rowGap: Spacing['4'],
});

/**
 * A selected day loses its corners; `isStart` brings back the left two and `isEnd` the right two,
 * so a day that is both is round on all sides.
 */
const corner = Radius.Small;

/** Later variants win: the edges of a selection over its inside. */
export const day = recipe({
  base: {
    position: 'relative',
    height: daySize,
    padding: 0,
    border: 0,
    borderRadius: corner,
    backgroundColor: 'transparent',
    color: 'inherit',
    ...tabularFigures,
    fontSize: Type.Size['Text Small'],
    cursor: 'pointer',
    ':hover': { backgroundColor: Color['Opacity Surface'] },
    ':focus-visible': insetFocusRing,
  },
  variants: {
    isSelected: {
      true: { borderRadius: 0, backgroundColor: Color['Opacity Surface - State 1'] },
      false: {},
    },
    isBlocked: {
      true: {
        color: Color['Disabled On Surface'],
        cursor: 'default',
        ':hover': { backgroundColor: 'transparent' },
      },
      false: {},
    },
    isSelectedEdge: {
      true: {
        backgroundColor: Color['Secondary Base'],
        color: Color['Secondary On Base'],
        fontWeight: Type.Weight.Strong,
        ':hover': { backgroundColor: Color['Secondary Base - State 1'] },
      },
      false: {},
    },
    isStart: {
      true: { borderTopLeftRadius: corner, borderBottomLeftRadius: corner },
      false: {},
    },
    isEnd: {
      true: { borderTopRightRadius: corner, borderBottomRightRadius: corner },
      false: {},
    },
    isToday: {
      true: {
        '::after': {
          content: '""',
          position: 'absolute',
          top: '50%',
          left: '50%',
          width: 24,
          height: 24,
          border: '1px solid currentColor',
          borderRadius: Radius.Circular,
          translate: '-50% -50%',
          pointerEvents: 'none',
        },
      },
      false: {},
    },
  },
});

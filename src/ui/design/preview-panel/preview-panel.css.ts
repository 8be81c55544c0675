/*
 * Lays the panel out as a flex column in which the picture and the titles keep their height and
 * the attribute list takes up what is left. When room is short the list shrinks first and scrolls
 * by itself; once it is down to its least height, the whole panel scrolls. As the list grows into
 * free space, centring shows only in a panel without attributes.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color, Spacing } = designTokens;

export const panel = recipe({
  base: {
    display: 'flex',
    flexDirection: 'column',
    height: '100%',
    overflowY: 'auto',
    color: Color['Text Base'],
  },
  variants: {
    align: {
      top: {},
      // What is too high for the panel must not begin above it.
      center: { justifyContent: 'safe center' },
    },
    hasTopPadding: { true: { paddingTop: Spacing['20'] }, false: {} },
  },
});

export const contentPreview = recipe({
  base: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    flexShrink: 0,
    gap: Spacing['16'],
    minHeight: 148,
    marginBottom: Spacing['16'],
  },
  variants: { isTooltip: { true: {}, false: { marginInline: Spacing['20'] } } },
});

/**
 * `anywhere` breaks a long word without spaces instead of letting it widen the panel. The `left`
 * variant maps to `start`, so it follows the direction of writing.
 */
export const titles = recipe({
  base: {
    display: 'flex',
    flexDirection: 'column',
    flexShrink: 0,
    gap: Spacing['4'],
    marginInline: Spacing['20'],
    overflowWrap: 'anywhere',
  },
  variants: {
    textAlign: { left: { textAlign: 'start' }, center: { textAlign: 'center' } },
    isTooltip: { true: { marginBottom: Spacing['8'] }, false: { marginBottom: Spacing['16'] } },
  },
});

export const attributes = recipe({
  base: {
    flex: '1 1 auto',
    // One row stays in view, however high the picture is.
    minHeight: 42,
    margin: 0,
    paddingInline: Spacing['20'],
    overflowX: 'hidden',
    overflowY: 'auto',
  },
  variants: { isTooltip: { true: { paddingBottom: Spacing['8'] }, false: {} } },
});

export const attribute = recipe({
  base: {
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: Spacing['8'],
  },
  variants: { isTooltip: { true: { height: 38 }, false: { height: 42 } } },
});

/**
 * A `dd` comes with an indent from the browser, which the margin removes. `minWidth: 0` lets the
 * value become narrower than its content, as a flex item otherwise wouldn't.
 */
export const value = style({ maxWidth: '62%', minWidth: 0, margin: 0 });

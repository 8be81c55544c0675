/*
 * Styles the meter from its outer layout down to the track, bars, legend and tooltip. What differs
 * from bar to bar, its width and colours, comes in through CSS variables that the components set
 * inline, while recipes cover the fixed choices such as size and placement. The order of rules
 * matters where two of them set the same property.
 */
import { createVar, globalStyle, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { tabularFigures } from '../tokens/fonts.ts';

const { Color, Motion, Radius, Spacing, Type } = designTokens;

/**
 * `start` and `end` look alike here, as do `top` and `bottom`: which part comes first is left to
 * the order of the elements.
 */
export const meter = recipe({
  base: { display: 'flex', gap: Spacing['Micro Small'], minWidth: 0 },
  variants: {
    placement: {
      start: { alignItems: 'center' },
      end: { alignItems: 'center' },
      top: { flexDirection: 'column' },
      bottom: { flexDirection: 'column' },
    },
  },
});

/**
 * Beside the track the text keeps its width, up to 75%, and the track gets the rest.
 */
export const meterSubtext = recipe({
  base: { whiteSpace: 'nowrap' },
  variants: {
    isBeside: { true: { flexShrink: 0, maxWidth: '75%' }, false: { width: '100%' } },
  },
});

/**
 * Bars that add up to more than 100% shrink as flex items, down to their minimum width. What still
 * sticks out is clipped, as are the corners.
 */
export const track = recipe({
  base: {
    display: 'flex',
    width: '100%',
    overflow: 'hidden',
    borderRadius: Radius.XSmall,
    backgroundColor: Color['Opacity Surface - State 1'],
  },
  variants: { size: { small: { height: 4 }, medium: { height: 8 }, large: { height: 16 } } },
});

export const barColor = createVar();
/**
 * A variable because an inline style can't express `:hover`.
 */
export const barHoverColor = createVar();
export const barWidth = createVar();

/**
 * In a track 200 pixels wide, 1% would be 2 pixels, so a bar with a tooltip gets at least 27.
 * `isEmpty` has to stay after `hasTooltip`: both set `minWidth` with equal weight and the later
 * one wins, which keeps a bar of 0 from showing.
 */
export const bar = recipe({
  base: {
    width: barWidth,
    height: '100%',
    backgroundColor: barColor,
    transition: `width ${Motion.Duration.XXSlow} ${Motion.Easing.Enter}`,
    selectors: { '& + &': { marginInlineStart: 2 } },
    ':last-child': { borderStartEndRadius: Radius.XSmall, borderEndEndRadius: Radius.XSmall },
  },
  variants: {
    hasTooltip: {
      // Wide enough to be hit.
      true: { minWidth: 27, cursor: 'pointer', ':hover': { backgroundColor: barHoverColor } },
      false: {},
    },
    isEmpty: { true: { minWidth: 0 }, false: {} },
  },
});

export const swatchColor = createVar();

export const swatch = style({
  display: 'inline-block',
  flexShrink: 0,
  width: 12,
  height: 12,
  borderRadius: Radius.XSmall,
  backgroundColor: swatchColor,
});

/**
 * The figures are spread before the size and line height, so these two win.
 */
export const subtext = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'space-between',
  minWidth: 0,
  color: Color['Text Subtle'],
  ...tabularFigures,
  fontSize: Type.Size['Text XSmall'],
  lineHeight: Type.Lineheight['Label XSmall'],
});

export const subtextPart = style({
  display: 'flex',
  alignItems: 'center',
  minWidth: 0,
  overflow: 'hidden',
  selectors: { '& + &': { marginInlineStart: Spacing['Micro Small'] } },
});

export const legend = style({
  display: 'flex',
  flexWrap: 'wrap',
  color: Color['Text Subtle'],
  fontFamily: Type.Family.Text,
  fontSize: Type.Size['Text Small'],
});

// A margin on each entry also separates the lines once the legend wraps. It is a global rule
// because `style` can only target its own element.
globalStyle(`${legend} > *`, { marginTop: Spacing['Micro Small'] });
globalStyle(`${legend} > :not(:last-child)`, { marginInlineEnd: Spacing['Micro Large'] });

export const legendItem = style({ lineHeight: Type.Lineheight['Label Small'] });
/**
 * Keeps the line box from adding height around the inline square.
 */
export const legendSwatch = style({ lineHeight: 0 });

/**
 * Set on a span, hence `block`.
 */
export const tooltip = style({
  display: 'block',
  fontFamily: Type.Family.Text,
  textAlign: 'center',
});

export const tooltipLabel = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  gap: Spacing['Micro XSmall'],
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Label Small'],
});

export const tooltipDescription = style({
  display: 'block',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  fontWeight: Type.Weight.Base,
  lineHeight: Type.Lineheight['Label XSmall'],
});

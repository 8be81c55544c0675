/*
 * Styles for the tile, its accessories and its label. The layout chooses the variants, while the
 * label sets the line count as an inline variable. Accessories that wait for hover are hidden by
 * one global rule, built from the class names that the recipes generate, so the recipes have to be
 * defined before it.
 */
import { createVar, globalStyle, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color, Radius, Spacing, Type } = designTokens;

/**
 * The relative position makes the tile the frame in which a floating end accessory is placed.
 * Heights are minimums, so a label of several lines can make the tile taller.
 */
export const tile = recipe({
  base: {
    position: 'relative',
    display: 'inline-flex',
    alignItems: 'center',
    gap: Spacing['8'],
    maxWidth: '100%',
    border: `1px solid ${Color['Border Subtle']}`,
    color: Color['Text Base'],
    textAlign: 'start',
  },
  variants: {
    size: {
      small: { minHeight: 32, borderRadius: Radius.Medium },
      medium: { minHeight: 44, borderRadius: Radius.Large },
      large: { minHeight: 56, borderRadius: Radius.Large },
    },
    isFullWidth: { true: { display: 'flex', width: '100%' }, false: {} },
    hasStartAccessory: { true: {}, false: { paddingLeft: Spacing['Micro Large'] } },
    hasInlineEnd: { true: {}, false: { paddingRight: Spacing['Micro Large'] } },
  },
});

export const startAccessory = style({
  display: 'flex',
  flexShrink: 0,
  paddingInlineStart: Spacing['8'],
});

/**
 * A minimum width of 0 lets the column shrink below the width of its content, so that long labels
 * are cut off instead of pushing the accessories out.
 */
export const labels = style({
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  minWidth: 0,
  paddingBlock: Spacing['6'],
});

/**
 * Half the height down and half its own height back up centres the floating form. Its background
 * covers the label beneath. The empty variants are needed for their class names, which the global
 * rule selects by.
 */
export const endAccessory = recipe({
  base: { display: 'flex', flexShrink: 0 },
  variants: {
    layout: {
      floating: {
        position: 'absolute',
        top: '50%',
        right: Spacing['4'],
        translate: '0 -50%',
        padding: Spacing['Micro XSmall'],
        borderRadius: Radius.Medium,
        backgroundColor: Color['Background Base'],
      },
      inline: {},
    },
    isAlwaysShown: { true: {}, false: {} },
  },
});

/**
 * Keeps its room while unseen, so the label doesn't move on hover.
 */
export const hoverAccessory = style({ display: 'flex', flexShrink: 0 });

const { layout, isAlwaysShown } = endAccessory.classNames.variants;
/**
 * The data attribute lets a tile look hovered without the pointer.
 */
const resting = `.${tile.classNames.base}:not(:hover, :focus-within, [data-is-hovered="true"])`;

// Unseen, but still there for the keyboard, which brings them back.
globalStyle(`${resting} > :is(.${layout.floating}.${isAlwaysShown.false}, .${hoverAccessory})`, {
  opacity: 0,
});

/**
 * Given its value by the label, so one class serves any number of lines.
 */
export const lineCount = createVar();

export const actionLabel = recipe({
  base: {
    display: '-webkit-box',
    WebkitBoxOrient: 'vertical',
    WebkitLineClamp: lineCount,
    overflow: 'hidden',
    overflowWrap: 'anywhere',
    fontFamily: Type.Family.Text,
  },
  variants: {
    size: {
      small: {
        fontSize: Type.Size['Text Small'],
        lineHeight: Type.Lineheight['Text Small'],
      },
      medium: {
        fontSize: Type.Size['Text Small'],
        lineHeight: Type.Lineheight['Text Small'],
      },
      large: {
        fontSize: Type.Size['Text Medium'],
        lineHeight: Type.Lineheight['Text Medium'],
      },
    },
    isStrong: { true: { fontWeight: Type.Weight.Strong }, false: {} },
  },
});

export const labelFrame = style({ display: 'block', minWidth: 0 });
/**
 * Used together with the label frame. Both set the display, and the later rule wins, so this one
 * must stay below.
 */
export const centeredFrame = style({ display: 'flex', alignItems: 'center', height: '100%' });

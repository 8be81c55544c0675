/*
 * Styles the chip, its parts and its cross. Colours travel through CSS variables: a variant sets a
 * whole group of them through colors(), selected and isDisabled then replace some, and the base,
 * the hover layer and the stroke read the result. The order of the variants therefore matters,
 * since on the same element a later one wins over an earlier one. The side padding also travels as
 * a variable, from the size to an avatar at the edge.
 */
import { createVar, globalStyle, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import type { ColorName } from '../tokens/color-tokens.ts';
import { designTokens } from '../tokens/design-tokens.ts';
import { focusRing } from '../tokens/focus-ring.ts';

const { Color, Motion, Radius, Type } = designTokens;

/**
 * The background at rest. The variant sets it first; a filled selection and then the disabled
 * state may replace it.
 */
const rest = createVar();
/**
 * Colours the layer that slides over the background, not the background itself, so a see-through
 * colour here adds to the one at rest.
 */
const hovered = createVar();
const pressed = createVar();
const ink = createVar();
/** The colours of a selected chip. */
const selectedRest = createVar();
const selectedHovered = createVar();
const selectedPressed = createVar();
const selectedInk = createVar();

/**
 * Set by the size and inherited by the accessories. In a medium chip it is 12px, so an avatar at
 * the edge gets a margin of 2px - 12px = -10px and ends up 2px from the edge.
 */
const sidePadding = createVar();

/**
 * The hidden overflow clips the ::before layer, which waits one full height below the chip and
 * slides up on hover. Its zIndex of -1 puts it under the text, while isolation keeps it above the
 * chip's own background. colors() is hoisted and so can be called here, but it reads Color and the
 * variables at once, so those have to stand above this recipe.
 */
export const chip = recipe({
  base: {
    position: 'relative',
    isolation: 'isolate',
    display: 'inline-flex',
    alignItems: 'center',
    maxWidth: '100%',
    overflow: 'hidden',
    padding: `0 ${sidePadding}`,
    borderRadius: Radius.Circular,
    backgroundColor: rest,
    color: ink,
    fontFamily: Type.Family.Text,
    fontSize: Type.Size['Text Small'],
    lineHeight: 1,
    whiteSpace: 'nowrap',
    cursor: 'default',
    ':focus-visible': focusRing,
  },
  variants: {
    size: {
      xsmall: {
        height: 16,
        fontSize: Type.Size['Text XSmall'],
        vars: { [sidePadding]: '6px' },
      },
      small: { height: 24, vars: { [sidePadding]: '8px' } },
      medium: { height: 32, vars: { [sidePadding]: '12px' } },
    },
    variant: {
      standard: colors('Secondary', 'Opacity Surface'),
      transparent: colors('Secondary', 'transparent'),
      attention: colors('Primary'),
      success: colors('Success'),
      warning: colors('Warning'),
      alert: colors('Alert'),
    },
    selected: {
      none: {},
      fill: {
        vars: {
          [rest]: selectedRest,
          [hovered]: selectedHovered,
          [pressed]: selectedPressed,
          [ink]: selectedInk,
        },
      },
      stroke: { boxShadow: `inset 0 0 0 1px ${selectedRest}` },
    },
    isSelectable: {
      true: {
        cursor: 'pointer',
        '::before': {
          content: '""',
          position: 'absolute',
          inset: 0,
          zIndex: -1,
          backgroundColor: hovered,
          translate: '0 100%',
          transition: `translate ${Motion.Duration.XXFast} ${Motion.Easing.Balanced}`,
        },
        selectors: {
          '&:hover::before, &[aria-expanded="true"]::before': { translate: '0 0' },
          '&:active::before': { translate: '0 0', backgroundColor: pressed, transition: 'none' },
        },
      },
      false: {},
    },
    isDisabled: {
      true: {
        vars: { [rest]: Color['Disabled Surface'], [ink]: Color['Disabled On Surface'] },
      },
      false: {},
    },
  },
  compoundVariants: [
    {
      variants: { isDisabled: true, selected: 'fill' },
      style: { vars: { [rest]: Color['Disabled Base'], [ink]: Color['Disabled On Base'] } },
    },
    {
      variants: { isDisabled: true, selected: 'stroke' },
      style: { vars: { [selectedRest]: Color['Disabled On Surface'] } },
    },
  ],
});

/**
 * A name added here needs its Surface, On Surface, Base and On Base colours among the tokens, with
 * State 1 and State 2 of Surface and Base, or colors() no longer type-checks.
 */
type Tone = 'Primary' | 'Secondary' | 'Success' | 'Warning' | 'Alert';

/** The colours of a tone. Quiet chips are a tint of whatever lies under them. */
function colors(tone: Tone, surface?: ColorName | 'transparent') {
  // colors('Primary') rests on Primary Surface and goes to its State 1 and State 2.
  // colors('Secondary', 'transparent') has no colour at rest and gets Opacity Surface on hover.
  const name: ColorName | 'transparent' = surface ?? `${tone} Surface`;
  // Passing a surface is what makes a tint. It affects rest, hover, press and ink; the selected
  // colours come from the tone either way.
  const isTint = surface !== undefined;
  const hoverName: ColorName = isTint ? 'Opacity Surface' : `${tone} Surface - State 1`;
  const pressName: ColorName = isTint ? 'Opacity Surface - State 1' : `${tone} Surface - State 2`;
  return {
    vars: {
      [rest]: name === 'transparent' ? name : Color[name],
      // On top of the colour at rest: a tint on a tint.
      [hovered]: Color[hoverName],
      [pressed]: Color[pressName],
      [ink]: isTint ? Color['Text Base'] : Color[`${tone} On Surface`],
      [selectedRest]: Color[`${tone} Base`],
      [selectedHovered]: Color[`${tone} Base - State 1`],
      [selectedPressed]: Color[`${tone} Base - State 2`],
      [selectedInk]: Color[`${tone} On Base`],
    },
  };
}

/**
 * minWidth: 0 and the hidden overflow let the text become narrower than its words, so it ends in
 * an ellipsis while the accessories keep their width.
 */
export const content = style({
  flexGrow: 1,
  minWidth: 0,
  overflow: 'hidden',
  textOverflow: 'ellipsis',
  // Room for the descenders, which a line as high as the letters cuts off.
  lineHeight: 1.5,
});

/**
 * Icon and avatar accessories carry this class as well, so their styles have to come after it for
 * their margins to win.
 */
export const accessory = style({
  flexShrink: 0,
  marginInline: 2,
  ':first-child': { marginInlineStart: 0 },
  ':last-child': { marginInlineEnd: 0 },
});

/** The icons inside reach 2 px into this distance. */
export const iconAccessory = style({
  display: 'flex',
  alignItems: 'center',
  marginInline: 6,
  ':first-child': { marginInlineStart: 0 },
  ':last-child': { marginInlineEnd: 0 },
});

/** Something round at the edge follows the round end of the chip, 2 px inside it. */
export const avatarAccessory = style({
  display: 'flex',
  ':first-child': { marginInlineStart: `calc(2px - ${sidePadding})`, marginInlineEnd: 6 },
  ':last-child': { marginInlineEnd: `calc(2px - ${sidePadding})`, marginInlineStart: 6 },
});

// The margin in which an avatar's ring would stand.
globalStyle(`${avatarAccessory} .tvm-Avatar`, { margin: 0 });

/**
 * The ::after layer reaches an eighth of the size past each side, so a cross of 16px is hit over
 * 20px. While disabled, the opacity stays at 0.6 under the pointer.
 */
export const removeButton = recipe({
  base: {
    position: 'relative',
    display: 'flex',
    borderRadius: Radius.Circular,
    opacity: 0.6,
    // Easier to hit than it looks.
    '::after': { content: '""', position: 'absolute', inset: '-12.5%' },
  },
  variants: {
    isDisabled: { true: {}, false: { cursor: 'pointer', ':hover': { opacity: 1 } } },
  },
});

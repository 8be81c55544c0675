/*
 * Builds the styles of a text button as layers of equal weight, where a rule declared later in the
 * file wins over an earlier one. The shared base and the variant's colours come first, then the
 * size, then the tone and the disabled colours, so the order of the declarations must stay. The
 * surface for pictures doubles its selector to `&&` and so wins by weight instead of by place. The
 * label, its icons and the spinner have styles of their own inside the button. The icon button
 * builds on the same base and picture surface.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { focusRing } from '../tokens/focus-ring.ts';
import {
  buttonColors,
  hoveredLook,
  paintedByState,
  pressedLook,
  quiet,
  tinted,
  variantColors,
} from './button-colors.css.ts';

const { Color, Motion, Radius, Spacing, Type } = designTokens;

/**
 * Accepts true and false but adds no rule, so the component can hand over its whole state even
 * where a flag changes nothing in the look.
 */
const none = { true: {}, false: {} };

/** What all buttons share. */
export const buttonBase = style({
  display: 'inline-flex',
  alignItems: 'center',
  justifyContent: 'center',
  flexShrink: 0,
  // Only a label that is longer than its place takes a second line.
  maxWidth: '100%',
  position: 'relative',
  margin: 0,
  padding: 0,
  borderWidth: 1,
  borderStyle: 'solid',
  fontFamily: Type.Family.Action,
  fontWeight: Type.Weight.Strong,
  letterSpacing: Type.Letterspacing.Action,
  textDecoration: 'none',
  cursor: 'pointer',
  userSelect: 'none',
  transition: `background-color ${Motion.Duration.XXFast} ${Motion.Easing.Linear}`,
  ':focus-visible': focusRing,
  selectors: {
    '&:disabled, &[aria-disabled="true"]': { cursor: 'default' },
  },
});

/**
 * Side padding of transparent buttons stands in a compound variant because compound rules come
 * after the plain ones. A medium transparent button first gets `Spacing['12']` from its size, then
 * 4 pixels on each side from the compound rule. The margin of -1px lets the 1 pixel borders of
 * neighbours lie over each other.
 */
export const button = recipe({
  base: [buttonBase, paintedByState],
  variants: {
    variant: {
      ...variantColors,
      transparent: [variantColors.transparent, { borderRadius: Radius.XSmall }],
    },
    size: {
      small: size(24, 'Small', 'Small', '8'),
      medium: size(32, 'Medium', 'Small', '12'),
      large: size(40, 'Large', 'Medium', '16'),
      xlarge: size(48, 'XLarge', 'Medium', '20'),
    },
    hasRightMargin: { true: { marginRight: Spacing['8'] }, false: {} },
    hasCollapsedMargins: { true: { marginRight: '-1px' }, false: {} },
    hasSquaredSize: { true: { aspectRatio: '1', padding: 0 }, false: {} },
    disabled: none,
    fullWidth: { true: { width: '100%' }, false: {} },
    isLoading: none,
    hasUnderline: none,
    withDropdownIcon: none,
    withIconStart: none,
    withIconEnd: none,
    hover: { true: hoveredLook, false: {} },
    active: { true: pressedLook, false: {} },
    focus: { true: focusRing, false: {} },
  },
  compoundVariants: [
    { variants: { variant: 'transparent' }, style: { paddingLeft: 4, paddingRight: 4 } },
  ],
});

/**
 * Gives one size of the button. The height is a minimum, so a label that wraps makes the button
 * taller and is not cut off. For example, `size(40, 'Large', 'Medium', '16')` is at least 40
 * pixels high, with `Spacing['16']` at both sides and the type size `Action Large`.
 */
function size(
  height: number,
  text: 'Small' | 'Medium' | 'Large' | 'XLarge',
  radius: 'Small' | 'Medium',
  padding: '8' | '12' | '16' | '20',
) {
  return {
    minHeight: height,
    paddingBlock: Spacing['2'],
    paddingLeft: Spacing[padding],
    paddingRight: Spacing[padding],
    borderRadius: Radius[radius],
    fontSize: Type.Size[`Action ${text}`],
    lineHeight: 1.25,
  };
}

/** Colours of a meaning, and of a button that can't be used. Later rules win over the variant's. */
export const tone = recipe({
  variants: {
    variant: {
      primary: {},
      opacity: {},
      outline: {},
      borderless: {},
      filled: {},
      transparent: {},
    },
    tone: { neutral: {}, destructive: {}, attention: {} },
    disabled: { true: {}, false: {} },
  },
  compoundVariants: [
    ...meaning('destructive', 'Alert'),
    ...meaning('attention', 'Warning'),
    ...(['primary', 'filled', 'opacity'] as const).map((variant) => ({
      variants: { variant, disabled: true },
      style: buttonColors(
        ['Disabled Surface', 'Disabled Surface', 'Disabled Surface'],
        'Disabled On Surface',
      ),
    })),
    ...(['outline', 'borderless', 'transparent'] as const).map((variant) => ({
      variants: { variant, disabled: true },
      style: buttonColors(
        ['transparent', 'transparent', 'transparent'],
        'Disabled On Surface',
        variant === 'outline' ? 'Border Subtle' : 'transparent',
      ),
    })),
  ],
});

/** Over a picture, where a tint could not be seen. It wins over every variant. */
export const onPicture = style({
  selectors: {
    '&&': {
      ...buttonColors(
        ['Background Raised', 'Secondary Surface', 'Secondary Surface - State 1'],
        'Text Base',
      ),
      boxShadow: '0 1px 4px rgb(20 16 10 / 0.2)',
    },
  },
});

/**
 * Makes one compound rule per variant for a tone, with token names put together from the group:
 * `Alert` gives `Alert Base`, `Alert Base - State 1` and so on. The rules are spread into `tone`
 * before those for disabled buttons, so a disabled destructive button looks disabled and not red.
 * The neutral tone has no such rules and leaves the variant's colours alone.
 */
function meaning(name: 'destructive' | 'attention', group: 'Alert' | 'Warning') {
  const painted = buttonColors(
    [`${group} Base`, `${group} Base - State 1`, `${group} Base - State 2`],
    `${group} On Base`,
  );
  // The literal types from `as const` are needed for the recipe to accept the variant names. Only
  // the outline passes a border colour.
  return [
    { variants: { variant: 'primary' as const, tone: name }, style: painted },
    { variants: { variant: 'filled' as const, tone: name }, style: painted },
    {
      variants: { variant: 'opacity' as const, tone: name },
      style: buttonColors(tinted, `${group} Base`),
    },
    {
      variants: { variant: 'outline' as const, tone: name },
      style: buttonColors(quiet, `${group} Base`, 'Border Base'),
    },
    {
      variants: { variant: 'borderless' as const, tone: name },
      style: buttonColors(quiet, `${group} Base`),
    },
    {
      variants: { variant: 'transparent' as const, tone: name },
      style: buttonColors(['transparent', 'transparent', 'transparent'], `${group} Base`),
    },
  ];
}

/**
 * The zero minimum width lets the content become narrower than its longest line, so that a long
 * label wraps inside the button.
 */
export const content = recipe({
  base: { display: 'inline-flex', alignItems: 'center', gap: 6, minWidth: 0 },
  variants: {
    variant: {
      primary: {},
      opacity: {},
      outline: {},
      borderless: {},
      filled: {},
      transparent: {},
    },
    hasSquaredSize: none,
    disabled: none,
    // The label keeps its room and its name while the spinner stands over it.
    isLoading: { true: { opacity: 0 }, false: {} },
    hasUnderline: {
      true: {
        textDecorationLine: 'underline',
        textDecorationColor: Color['Border Bold'],
        textUnderlineOffset: '0.25em',
        ':hover': { textDecorationColor: 'currentColor' },
      },
      false: {},
    },
  },
});

/**
 * Keeps the icon at its full width when a long label competes for the room.
 */
export const iconWrapper = style({ display: 'inline-flex', flexShrink: 0 });

/**
 * The flag for squared buttons comes after the one that pulls the chevron 2 pixels to the right,
 * so its zero margin wins when both are set. The variant knows only `transparent`; callers pass
 * undefined for others.
 */
export const dropdownIcon = recipe({
  base: { flexShrink: 0 },
  variants: {
    withDropdownIcon: { true: { marginRight: '-2px' }, false: {} },
    hasSquaredSize: { true: { margin: 0 }, false: {} },
    variant: { transparent: {} },
  },
});

/**
 * Taken out of the flow and stretched over the button, which is its positioned parent through
 * `buttonBase`. This way the spinner adds nothing to the button's width.
 */
export const spinner = recipe({
  base: {
    position: 'absolute',
    inset: 0,
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'center',
  },
  variants: { isSmall: { true: { scale: '0.85' }, false: {} } },
});

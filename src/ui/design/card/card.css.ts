/*
 * Styles the card, its parts and the layers above them. The card recipe sets variables for border
 * colour, opacity and ring offset, which the elements inside inherit, so a state of the whole card
 * is mostly a change of variables at its root. Border width, radius, content padding and media
 * height get no value here; whoever renders the elements has to set them. The layers share one
 * order: an overlay link at 1, and the selection frame, actions and media overlay at 2.
 */
import { createVar, globalStyle, style, styleVariants } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color, Motion, Spacing } = designTokens;

export const borderWidth = createVar();
export const borderRadius = createVar();
const borderColor = createVar();
const mediaOpacity = createVar();
const contentOpacity = createVar();
const ringOffset = createVar();

const border = { border: `${borderWidth} solid ${borderColor}`, borderRadius } as const;

/**
 * The offset comes from focusRingStyle. With -3px the ring of 2px lies inside the card, 1px from
 * its edge; with 1px it lies outside, with a gap of the same width.
 */
const ring = {
  outline: `2px solid ${Color['Utility Focus Ring']}`,
  outlineOffset: ringOffset,
};

/**
 * Hover and press change just a variable, so the border of the inner box follows although the
 * state belongs to the root; a disabled link keeps its resting colour. The selection frame is a
 * pseudo-element, which takes no room and lets clicks through. Its offsets count from inside the
 * border, so the negative inset moves it out over an outer border. A disabled card fades its
 * content more than its pictures, and its actions not at all.
 */
export const card = recipe({
  base: {
    vars: {
      [borderColor]: Color['Border Subtle'],
      [mediaOpacity]: '1',
      [contentOpacity]: '1',
    },
    position: 'relative',
    display: 'flex',
    flexDirection: 'column',
    minWidth: 0,
    borderRadius,
    outline: 'none',
    transition: `border-color ${Motion.Duration.XXFast} ${Motion.Easing.Linear}`,
  },
  variants: {
    hasOuterBorder: { true: border, false: {} },
    focusRingStyle: {
      outset: { vars: { [ringOffset]: '1px' } },
      inset: { vars: { [ringOffset]: '-3px' } },
    },
    isLink: { true: {}, false: {} },
    isDisabled: {
      true: { vars: { [mediaOpacity]: '0.5', [contentOpacity]: '0.3' } },
      false: {},
    },
    isSelected: {
      true: {
        '::after': {
          content: '""',
          position: 'absolute',
          inset: `calc(${borderWidth} * -1)`,
          zIndex: 2,
          border: `2px solid ${Color['Secondary Base']}`,
          borderRadius,
          pointerEvents: 'none',
        },
      },
      false: {},
    },
    focusBehavior: {
      none: {},
      focus: { ':focus': ring },
      'focus-visible': { ':focus-visible': ring },
    },
    isFocusWithin: { true: { ':focus-within': ring }, false: {} },
  },
  compoundVariants: [
    {
      variants: { isLink: true, isDisabled: false },
      style: {
        ':hover': { vars: { [borderColor]: Color['Border Base'] } },
        ':active': { vars: { [borderColor]: Color['Border Bold'] } },
      },
    },
  ],
});

/**
 * Holds a look without pointer or focus. It has to come after the card recipe: both set the border
 * colour with a single class, and the later rule wins. The colours repeat those of the link's
 * hover and press, so change them together.
 */
export const pseudoState = styleVariants({
  hover: { vars: { [borderColor]: Color['Border Base'] } },
  active: { vars: { [borderColor]: Color['Border Bold'] } },
  focus: ring,
});

/** Cuts the parts to the corners of the card, but not the ring and the outline around it. */
export const inner = style({
  ...border,
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  minWidth: 0,
  overflow: 'hidden',
});

/** A line between two parts. */
export const part = style({
  selectors: { '& + &': { borderTop: `1px solid ${Color['Border Subtle']}` } },
});

export const contentPadding = createVar();

/**
 * The relative position makes the content the frame for what is placed absolutely in it. A rule
 * further down takes that back when an overlay link stands inside.
 */
export const content = style({
  position: 'relative',
  flex: 1,
  minWidth: 0,
  padding: contentPadding,
  opacity: contentOpacity,
});

/** Names to the room around the content. */
export const contentSpacings = {
  none: '0',
  xsmall: Spacing['Micro Medium'],
  small: Spacing['Micro Large'],
  medium: Spacing['Micro XLarge'],
  large: Spacing['Macro Small'],
  xlarge: Spacing['Macro Medium'],
};

/**
 * An overlay link stays static so that its pseudo-element measures itself against the nearest
 * positioned ancestor, which should be the card. A positioned link would cover no more than its
 * own text. It drops its outline because the card draws the ring instead.
 */
export const link = recipe({
  base: { color: 'inherit', textDecoration: 'none' },
  variants: {
    isOverlay: {
      true: {
        position: 'static',
        outline: 'none',
        '::after': { content: '""', position: 'absolute', inset: 0, zIndex: 1 },
      },
      false: { ':hover': { textDecoration: 'underline' } },
    },
  },
});

// The whole card is the link, so it shows the ring.
globalStyle(
  `.${card.classNames.base}:has(.${link.classNames.variants.isOverlay.true}:focus-visible)`,
  ring,
);
// The layer covers the card, not only the part that the link stands in.
globalStyle(`.${content}:has(.${link.classNames.variants.isOverlay.true})`, {
  position: 'static',
});

export const maxMediaHeight = createVar();

export const media = style({
  position: 'relative',
  display: 'grid',
  maxHeight: maxMediaHeight,
  overflow: 'hidden',
  opacity: mediaOpacity,
});

/**
 * One picture has the full width; a second child is enough to switch to two columns. The minimum
 * of 0 keeps the columns equal, however wide the pictures are. Four pictures make two rows of two.
 */
export const mediaItems = style({
  display: 'grid',
  gap: 1,
  minHeight: 0,
  selectors: {
    '&:has(> :nth-child(2))': { gridTemplateColumns: 'repeat(2, minmax(0, 1fr))' },
  },
});

// Pictures fill their cell and are cropped, not distorted, when its proportions differ from
// theirs.
globalStyle(`.${mediaItems} > *`, {
  display: 'block',
  width: '100%',
  height: '100%',
  minHeight: 0,
  objectFit: 'cover',
});
// The third of three takes the second row.
globalStyle(`.${mediaItems} > :nth-child(3):last-child`, { gridColumn: '1 / -1' });

/**
 * The layer itself lets clicks through, so its empty space still follows a link that covers the
 * card. The next rule gives the clicks back to its children, such as a button.
 */
export const mediaOverlay = style({
  position: 'absolute',
  inset: 0,
  zIndex: 2,
  pointerEvents: 'none',
});

globalStyle(`.${mediaOverlay} > *`, { pointerEvents: 'auto' });

/** Above the link that covers the card. */
export const actions = style({
  position: 'relative',
  zIndex: 2,
  display: 'flex',
  alignItems: 'center',
  gap: Spacing['8'],
  padding: Spacing['Micro Small'],
  backgroundColor: Color['Background Raised'],
});

/**
 * Has to stay after the rule for the children of the media overlay: both weigh one class, so the
 * later one decides and the scrim lets clicks through. It is hidden by opacity, not removed, so
 * that it can fade both ways.
 */
export const scrim = recipe({
  base: {
    position: 'absolute',
    inset: 0,
    backgroundColor: Color['Utility Overlay'],
    pointerEvents: 'none',
    transition: `opacity ${Motion.Duration.XFast} ${Motion.Easing.Linear}`,
  },
  variants: { isVisible: { true: { opacity: 1 }, false: { opacity: 0 } } },
});

/**
 * The wrapper carries the theme but makes no box, so the children are laid out as they are without
 * it.
 */
export const scrimTheme = style({ display: 'contents' });

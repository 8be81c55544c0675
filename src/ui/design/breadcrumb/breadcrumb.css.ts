/*
 * Styles the line, its links and dividers, and the hidden copies that are measured. The layout
 * counts on links, dividers and the menu button keeping their full widths, so only the last link
 * on the line may shrink, and its text then ends in an ellipsis.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { focusRing } from '../tokens/focus-ring.ts';
import { dividers } from './breadcrumb-size.ts';

const { Color, Radius, Spacing } = designTokens;

/** Holds copies of all links at their natural widths, out of sight and out of reach. */
export const measure = style({
  position: 'fixed',
  top: -200,
  left: 0,
  display: 'flex',
  visibility: 'hidden',
  pointerEvents: 'none',
});

/**
 * The variant has no styles of its own; its class is there for the selector in `link` that lets
 * the last link grow.
 */
export const breadcrumb = recipe({
  base: { width: '100%', minWidth: 0 },
  variants: { hasFixedCount: { true: {}, false: {} } },
});

export const inner = style({ display: 'flex', alignItems: 'center', minWidth: 0 });

/** The last link on the line, also before a trailing divider. */
const last = ':is(:last-child, :has(+ svg:last-child))';

/**
 * The ring of a dragged-over link is a shadow, which takes no room and so leaves the measured
 * widths right.
 */
export const link = recipe({
  base: {
    display: 'block',
    flexShrink: 0,
    minWidth: 0,
    borderRadius: Radius.XSmall,
    color: Color['Text Subtle'],
    textDecoration: 'none',
    selectors: {
      '&:focus-visible': focusRing,
      [`${inner} > &${last}`]: { flexShrink: 1 },
      [`${breadcrumb.classNames.variants.hasFixedCount.true} ${inner} > &${last}`]: { flexGrow: 1 },
    },
  },
  variants: {
    isCurrentPath: { true: { cursor: 'text' }, false: { cursor: 'pointer' } },
    isDraggedOver: {
      true: {
        backgroundColor: Color['Selection Surface'],
        boxShadow: `0 0 0 4px ${Color['Selection Surface']}`,
      },
      false: {},
    },
  },
});

/**
 * The hover look needs an anchor as parent, so the current place, a span, doesn't get it.
 */
export const linkContent = style({
  display: 'block',
  whiteSpace: 'nowrap',
  selectors: {
    'a:hover > &': { color: Color['Text Base'], textDecoration: 'underline' },
  },
});

/**
 * Being inline, the box is as wide as its content, which is the width the copies report.
 */
export const linkInner = style({
  display: 'inline-flex',
  alignItems: 'center',
  maxWidth: '100%',
  verticalAlign: 'top',
});

export const linkIcon = style({
  display: 'inline-flex',
  flexShrink: 0,
  marginRight: Spacing['4'],
});

/**
 * Hidden overflow also lets this flex item become narrower than its text.
 */
export const linkText = style({ overflow: 'hidden', textOverflow: 'ellipsis' });

/**
 * The margins come from the table behind dividerWidth, so drawing and layout agree: medium takes
 * 20 + 2 × 4 = 28 pixels.
 */
export const divider = recipe({
  base: { flexShrink: 0, color: Color['Text Subtle'], ':hover': { color: Color['Text Base'] } },
  variants: {
    size: {
      small: { margin: `0 ${dividers.small.margin}px` },
      medium: { margin: `0 ${dividers.medium.margin}px` },
      large: { margin: `0 ${dividers.large.margin}px` },
    },
  },
});

export const overflow = style({ flexShrink: 0 });

export const draggedOverItem = style({ backgroundColor: Color['Selection Surface'] });

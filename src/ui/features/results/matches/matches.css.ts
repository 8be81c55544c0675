/*
 * Styles the texts of results: matches, titles, snippets and inline code. The recipes are
 * functions that return class names for the chosen variants, while the plain styles are class
 * names themselves.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type } = designTokens;

/** What the user was looking for. */
export const match = recipe({
  base: {
    background: 'none',
    fontWeight: Type.Weight.Strong,
    // The system's own color for marks belongs on its own background.
    forcedColorAdjust: 'preserve-parent-color',
  },
  variants: {
    color: {
      inherit: { color: 'inherit' },
      subtle: { color: Color['Text Subtle'] },
      standard: { color: Color['Text Base'] },
    },
  },
  defaultVariants: { color: 'inherit' },
});

/**
 * As a flex item it may become narrower than its text only with a minWidth of 0. The mask fades
 * the last 24 pixels on the right, and only while the attribute says that something is cut off.
 */
export const title = style({
  display: 'block',
  minWidth: 0,
  overflow: 'hidden',
  color: Color['Text Base'],
  whiteSpace: 'nowrap',
  selectors: {
    '&[data-is-cut-off=true]': {
      maskImage: 'linear-gradient(to left, transparent, black 24px)',
    },
  },
});

/**
 * The line clamp needs the old box display, the vertical orientation and the hidden overflow
 * together.
 */
export const snippet = recipe({
  base: {
    display: '-webkit-box',
    overflow: 'hidden',
    overflowWrap: 'anywhere',
    WebkitBoxOrient: 'vertical',
  },
  variants: {
    lines: { 1: { WebkitLineClamp: 1 }, 2: { WebkitLineClamp: 2 } },
  },
});

export const code = style({
  padding: '0 3px',
  borderRadius: Radius.XSmall,
  background: Color['Opacity Surface'],
  fontFamily: Type.Family.Monospace,
  fontSize: '0.92em',
});

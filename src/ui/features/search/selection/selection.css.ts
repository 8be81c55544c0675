/*
 * Styles for the selection box on a result and for the bar of selected results. The box is placed
 * against the wrapper around the result and becomes visible through it, so the two have to stay
 * parent and direct child.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';
import { cutText, detailText, nameText } from '#ui/design/tokens/row-texts.ts';
import { selectionTint } from '#ui/design/tokens/tints.ts';

const { Radius, Type } = designTokens;

/**
 * A plain class of its own, because the selectors of the box need a single class name. Its
 * relative position is what the offsets of the box count from.
 */
const around = style({ position: 'relative', borderRadius: Radius.Medium });

export const selectable = recipe({
  base: [around],
  variants: { isSelected: { true: { background: selectionTint }, false: {} } },
});

/**
 * Hidden by opacity alone, so the box can still be reached by keyboard, and focus within the
 * wrapper then shows it.
 */
export const box = recipe({
  base: {
    position: 'absolute',
    zIndex: 1,
    opacity: 0,
    selectors: {
      [`${around}:hover > &, ${around}:focus-within > &`]: { opacity: 1 },
    },
  },
  variants: {
    place: {
      margin: { top: 18, left: -18 },
      outerMargin: { top: 6, left: -66 },
      corner: { top: 8, left: 8 },
    },
    isShown: { true: { opacity: 1 }, false: {} },
  },
});

export const selectedIcons = style({ display: 'flex', gap: 4 });

export const selected = style({ display: 'flex', flexDirection: 'column', padding: '0 4px' });

/** The search that they come from, on one line. */
export const term = style([nameText, cutText, { maxWidth: 220 }]);

/**
 * Figures of equal width keep the text from shifting as the number changes.
 */
export const count = style([
  detailText,
  { ...tabularFigures, fontWeight: Type.Weight.Base, whiteSpace: 'nowrap' },
]);

/** Stays at the lower edge while the results scroll below it. */
export const barPlace = style({ position: 'sticky', zIndex: 3, bottom: 0, height: 0 });
